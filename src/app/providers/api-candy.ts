import { Injectable, inject } from '@angular/core';

import { SETTINGS } from '../settings';

type Variant = 'live' | 'dev' | 'real';

/** Relative request paths by key. Placeholders such as "<replacewithendpoint>" are the caller's. */
const APIS = {
  getNotificationHistoryCount: { live: 'odm/notifications/count' },
  getNotificationHistory: { live: 'odm/notifications' },
  getNotificationHistoryCountOfEP: { live: 'odm/notifications/count?q=<replacewithendpoint>' },
  getNotificationHistoryOfEP: { live: 'odm/notifications?q=<replacewithendpoint>' },
  getAllDeviceNotification: {
    live: 'assets/mockdata/device-notification.json',
    dev: 'assets/mockdata/device-notification.json',
    real: 'odm/notifications',
  },
  getAllDevices: { live: 'odm/smartdevices/', dev: 'assets/mockdata/devices.json' },
  getAllUnAssignedDevices: {
    live: 'odm/smartdevices?isCollectionMember=no',
    dev: 'assets/tempJson/devices.json',
  },
  getAllRooms: { live: 'odm/collections?type=room', dev: 'assets/mockdata/rooms.json' },
  getUnsupported: {
    live: 'odm/collections?name=unsupported',
    dev: 'assets/tempJson/getRooms.json',
  },
  deleteRoom: { live: 'odm/collections/', dev: '' },
  getAllAutomations: { live: 'odm/automation/rules', dev: 'assets/tempJson/rules.json' },
  createAutomation: { live: 'odm/automation/rules/', dev: 'assets/tempJson/rules.json' },
  deleteAutomation: { live: 'odm/automation/rules/', dev: '' },
  getAllScenes: { live: 'odm/automation/scenes/', dev: 'assets/tempJson/getScenes.json' },
  createScene: { live: 'odm/automation/scenes/', dev: '' },
  editScene: { live: 'odm/automation/scenes/', dev: '' },
  deleteScene: { live: 'odm/automation/scenes/delete/', dev: '' },
  refreshNetwork: { live: 'iotnw_refresh_status_app.cgi' },
  subscriptionValue: {
    live: 'oum/users/<replaceWithOperatorId>/<replaceWithGroupName>/<replaceWithGwid>',
  },
  subscriptionAuthCheck: { live: 'oum/users/self' },
  checkVideRemoteSubscription: { live: 'odm/' },
  getCameraRecordFiles: {
    live: 'odm/smartdevices/<replacewithendpoint>/RecordFiles',
    dev: 'odm/smartdevices/<replacewithendpoint>/RecordFiles',
  },
  deleteCameraRecordFiles: { live: 'odm/smartdevices/<replacewithendpoint>/RecordFiles/delete' },
  statsInfo: { live: 'odm/stats' },
  getSDCardInfo: { live: 'odm/smartdevices/<replacewithendpoint>/Storage' },
  getDeviceDetails: { live: 'odm/smartdevices/<replacewithendpoint>' },
  getAutomationDetails: { live: 'odm/automation/rules/<replacewithendpoint>' },
  setCameraAutoRecord: { live: '/odm/smartdevices/<replacewithendpoint>/CameraEvent/0' },
  setAutoRecord: { live: 'odm/smartdevices/<replacewithendpoint>/CameraEvent/0' },
  indexCgi: { live: 'index_app.cgi', dev: 'index_app.cgi' },
  macFilter: { live: 'macfilter_app.cgi', dev: 'macfilter_app.cgi' },
  macFilterStatus: { live: 'macfilter_status_app.cgi', dev: 'macfilter_status_app.cgi' },
  ethStatus: { live: 'eth_status_app.cgi', dev: 'eth_status_app.cgi' },
  algConfig: { live: 'alg_app.cgi', dev: 'alg_app.cgi' },
  algStatus: { live: 'alg_status_app.cgi', dev: 'alg_status_app.cgi' },
  getDhcpv4ServerStatus: {
    live: 'dhcpv4_server_status_app.cgi',
    dev: 'dhcpv4_server_status_app.cgi',
  },
  getFirewallStatus: { live: 'firewall_status_app.cgi', dev: 'firewall_status_app.cgi' },
  postFirewallData: { live: 'firewall_app.cgi', dev: 'firewall_app.cgi' },
  getIPFilterStatus: { live: 'ipfilter_status_app.cgi', dev: 'ipfilter_status_app.cgi' },
  postIPFilterData: { live: 'ipfilter_app.cgi', dev: 'ipfilter_app.cgi' },
  postURLFilterData: { live: 'urlfilter_app.cgi', dev: 'urlfilter_app.cgi' },
  urlFilterStatus: { live: 'urlfilter_status_app.cgi', dev: 'urlfilter_status_app.cgi' },
  getDnsStatus: { live: 'dns_status_app.cgi', dev: 'dns_status_app.cgi' },
  addDeleteDnsDomain: { live: 'd2d_app.cgi', dev: 'd2d_app.cgi' },
  addDeleteDnsDomainIp: { live: 'd2a_app.cgi', dev: 'd2a_app.cgi' },
  getWanList: { live: 'wan_list_app.cgi', dev: 'wan_list_app.cgi' },
  getDdnsStatus: { live: 'ddns_status_app.cgi', dev: 'ddns_status_app.cgi' },
  editDdns: { live: 'ddns_app.cgi', dev: 'ddns_app.cgi' },
  getSntpStatus: { live: 'sntp_status_app.cgi', dev: 'sntp_status_app.cgi' },
  postSntp: { live: 'sntp_app.cgi', dev: 'sntp_app.cgi' },
  getDmzStatus: { live: 'dmz_status_app.cgi', dev: 'dmz_status_app.cgi' },
  postDmzDetails: { live: 'dmz_app.cgi', dev: 'dmz_app.cgi' },
  postDeviceName: { live: 'device_name_app.cgi', dev: 'device_name_app.cgi' },
  baseUrl: { live: 'd', dev: 'http://localhost:8100' },
} satisfies Record<string, { live: string } & Partial<Record<Variant, string>>>;

export type ApiKey = keyof typeof APIS;

@Injectable({ providedIn: 'root' })
export class ApiCandy {
  readonly apis: Record<ApiKey, Partial<Record<Variant, string>>> = APIS;

  private readonly settings = inject(SETTINGS);
  readonly env = this.settings.env;
  readonly mode = this.settings.mode;
  readonly userType = this.settings.userType;

  /** undefined only in the development environment, where some keys have no path. */
  getApiUrl(key: ApiKey): string | undefined {
    return this.apis[key][this.env];
  }

  getEnv(): string {
    return this.env;
  }
}
