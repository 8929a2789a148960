/*
 * Looks up request paths by key for the environment that the settings name. The table holds one
 * path per environment for each key, and the service returns the entry for its own env. Paths come
 * back exactly as written: placeholders are not filled in, and some entries already carry a query
 * string, so a caller that adds parameters has to know which kind it got.
 */
import { Injectable, inject } from '@angular/core';

import { SETTINGS } from '../settings';

/**
 * The satisfies clause at the end of the table demands a live path of every entry, leaves dev and
 * real optional, and rejects a misspelt environment name at compile time. Only
 * getAllDeviceNotification has a real path; its live and dev paths both name the same mock data
 * file.
 */
type Variant = 'live' | 'dev' | 'real';

/** The gateway's own settings are the same in every environment. */
const gateway = (path: string) => ({ live: path, dev: path });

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
  indexCgi: gateway('index_app.cgi'),
  macFilter: gateway('macfilter_app.cgi'),
  macFilterStatus: gateway('macfilter_status_app.cgi'),
  ethStatus: gateway('eth_status_app.cgi'),
  algConfig: gateway('alg_app.cgi'),
  algStatus: gateway('alg_status_app.cgi'),
  getDhcpv4ServerStatus: gateway('dhcpv4_server_status_app.cgi'),
  getFirewallStatus: gateway('firewall_status_app.cgi'),
  postFirewallData: gateway('firewall_app.cgi'),
  getIPFilterStatus: gateway('ipfilter_status_app.cgi'),
  postIPFilterData: gateway('ipfilter_app.cgi'),
  postURLFilterData: gateway('urlfilter_app.cgi'),
  urlFilterStatus: gateway('urlfilter_status_app.cgi'),
  getDnsStatus: gateway('dns_status_app.cgi'),
  addDeleteDnsDomain: gateway('d2d_app.cgi'),
  addDeleteDnsDomainIp: gateway('d2a_app.cgi'),
  getWanList: gateway('wan_list_app.cgi'),
  getDdnsStatus: gateway('ddns_status_app.cgi'),
  editDdns: gateway('ddns_app.cgi'),
  getSntpStatus: gateway('sntp_status_app.cgi'),
  postSntp: gateway('sntp_app.cgi'),
  getDmzStatus: gateway('dmz_status_app.cgi'),
  postDmzDetails: gateway('dmz_app.cgi'),
  postDeviceName: gateway('device_name_app.cgi'),
  getDashboard: gateway('dashboard_status_app.cgi'),
  getCapabilities: gateway('syscap_app.cgi'),
  getDeviceStatus: gateway('device_status_app.cgi'),
  getPonStatus: gateway('pon_status_app.cgi'),
  getWifiList: gateway('wlan_list_app.cgi'),
  getWifiStatus: gateway('wlan_status_app.cgi?oid=<replacewithendpoint>'),
  postWifiDetails: gateway('wlan_config_app.cgi'),
  postLanDetails: gateway('lan_ipv4_app.cgi'),
  getPortMaps: gateway('portmaps_status_app.cgi'),
  postPortMaps: gateway('portmaps_app.cgi'),
  postPassword: gateway('pswd_app.cgi'),
  baseUrl: { live: 'd', dev: 'http://localhost:8100' },
} satisfies Record<string, { live: string } & Partial<Record<Variant, string>>>;

/**
 * Derived from the table, so a new entry becomes a valid key by itself and a misspelt key does not
 * compile. This depends on satisfies: annotating APIS as a Record<string, ...> would widen the
 * keys to any string.
 */
export type ApiKey = keyof typeof APIS;

@Injectable({ providedIn: 'root' })
export class ApiCandy {
  /**
   * The wider type lets getApiUrl index an entry with any Variant; the inferred type of an entry
   * such as deleteRoom knows no real. This is the table itself and not a copy, and readonly guards
   * only the property, so writing to an entry's path here would change it for every user of the
   * service.
   */
  readonly apis: Record<ApiKey, Partial<Record<Variant, string>>> = APIS;

  /**
   * Has to stay above env, mode and userType: fields are initialised in the order in which they
   * are written, and those three read this one. inject() works here because field initialisers run
   * while Angular creates the service.
   */
  private readonly settings = inject(SETTINGS);
  /**
   * Taken once, when the service is created; a later change of settings.env would not reach
   * getApiUrl.
   */
  readonly env = this.settings.env;
  readonly mode = this.settings.mode;
  readonly userType = this.settings.userType;

  /** undefined only in the development environment, where some keys have no path. */
  getApiUrl(key: ApiKey): string | undefined {
    // For getAllRooms, live gives "odm/collections?type=room" and dev gives
    // "assets/mockdata/rooms.json". There is no fallback to the live path: getSDCardInfo has no
    // dev path, so in dev the caller gets undefined and has to handle it.
    return this.apis[key][this.env];
  }

  getEnv(): string {
    return this.env;
  }
}
