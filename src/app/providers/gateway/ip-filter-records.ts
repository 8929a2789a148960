import { readList, readRecord } from '../transport/answer';
import {
  type GatewayDevice,
  type ListRow,
  type ObjectId,
  type Option,
  isConnected,
} from './gateway-records';
import { GatewaySwitch, isOn } from './gateway-switch';
import { getHostName, isValidIP } from './gateway-validators';
import {
  type FilterDirection,
  type IpFilterForm,
  appValueFormatShowInfo,
  getProtocolName,
  showInfo,
} from './ip-filter-rules';
import type { FormRecord } from './rg.provider';

/** A rule as `ipfilter_status_app.cgi` tells it. */
export interface IpFilterEntry {
  oid: ObjectId;
  /** "WAN" or "LAN", as `FilterDirection`. */
  ClassInterface?: string;
  /** The home's side for "WAN", the other side for "LAN". */
  SourceIPAddress?: string;
  SourceNetMask?: string;
  /** The other side for "WAN". */
  DestinationIPAddress?: string;
  DestinationNetMask?: string;
  /** The protocol by its number. */
  AppName?: ObjectId;
  /** The home's side for both directions, as the destination's ports are the other side's. */
  SourcePortStart?: ObjectId;
  SourcePortEnd?: ObjectId;
  DestinationPortStart?: ObjectId;
  DestinationPortEnd?: ObjectId;
}

export interface IpFilterStatus {
  isEnabled: GatewaySwitch;
  ip_black_filter_list: IpFilterEntry[];
}

/** A rule as its own screen shows it. */
export interface IpFilterDetail {
  deviceName: string | undefined;
  device: string;
  protocol: string | null;
  localIP: string;
  SourceNetMask: string;
  remoteIP: string;
  DestinationNetMask: string;
  ClassInterface: string;
  WANPortRange: string | undefined;
  LANPortRange: string | undefined;
}

/** Named by its address; shown by the host name of the client that has it, also an empty one. */
export interface IpFilterRow extends ListRow<IpFilterDetail> {
  deviceName: string | undefined;
}

export const DIRECTIONS: readonly Option<FilterDirection>[] = [
  { label: 'Drop for upstream', value: 'WAN' },
  { label: 'Drop for downstream', value: 'LAN' },
];

/** In place of a client: the user types the address. */
export const CUSTOM = 'defaultdevice';

export function readIpFilter(answer: unknown): IpFilterStatus {
  const { Enable } = readRecord(answer);
  return {
    isEnabled: new GatewaySwitch(Enable, isOn(Enable, true)),
    ip_black_filter_list: readList(answer, 'ip_black_filter_list'),
  };
}

export function toRow(
  entry: IpFilterEntry,
  clients: readonly GatewayDevice[],
  protocols: readonly Option[],
): IpFilterRow {
  const { SourceIPAddress: address = '', SourceNetMask: mask = '' } = entry;
  const deviceName = getHostName(clients, address);
  const protocol = getProtocolName(protocols, entry.AppName ?? '');
  const ports = (start: ObjectId = '', end: ObjectId = '') => showInfo(protocol, start, end);
  const ends =
    entry.ClassInterface === 'WAN'
      ? {
          localIP: address,
          SourceNetMask: mask,
          remoteIP: entry.DestinationIPAddress ?? '',
          DestinationNetMask: entry.DestinationNetMask ?? '',
          ClassInterface: 'Drop for upstream',
        }
      : {
          localIP: '',
          SourceNetMask: '',
          remoteIP: address,
          DestinationNetMask: mask,
          ClassInterface: 'Drop for downstream',
        };
  const detail = {
    deviceName,
    device: address,
    protocol,
    ...ends,
    WANPortRange: ports(entry.DestinationPortStart, entry.DestinationPortEnd),
    LANPortRange: ports(entry.SourcePortStart, entry.SourcePortEnd),
  };
  return { name: address, deviceName, id: entry.oid, items: [detail] };
}

/** What a new rule is for, besides the texts that were typed. */
export interface IpFilterChoices {
  mode: FilterDirection;
  /** `CUSTOM`, or the client's place in the list of all. */
  device: ObjectId;
  protocol: string;
}

export function clientOptions(clients: readonly GatewayDevice[]): Option<ObjectId>[] {
  return [
    { label: 'Custom Settings', value: CUSTOM },
    ...clients.flatMap((client, place) =>
      isConnected(client) ? [{ label: client.HostName ?? '', value: place }] : [],
    ),
  ];
}

/** What the gateway is sent of a new rule. It takes the state of the whole filter with it. */
export function toAddForm(
  filter: GatewaySwitch['word'],
  { mode, device, protocol }: IpFilterChoices,
  texts: IpFilterForm,
  clients: readonly GatewayDevice[],
  protocols: readonly Option[],
  now: Date,
): FormRecord {
  const client = device === CUSTOM ? undefined : clients[Number(device)];
  const valid = (text = '') => (isValidIP(text) ? text : '');
  const label = getProtocolName(protocols, protocol) ?? '';
  return {
    act: 'Add',
    ip_filter_enable: filter,
    ip_filter_mode: mode,
    servername: client ? client.MACAddress : 0,
    serverIp: client ? client.IPAddress : 0,
    filter_name: filterName(now),
    source_ip_address: mode === 'WAN' ? texts.localIP : '',
    Source_NetMask: valid(texts.subnet),
    Dest_NetMask: texts.maskIP === '255.255.255.255' ? '' : valid(texts.maskIP),
    destination_ip_address: valid(texts.remoteIP),
    protocol,
    source_portnum: texts.ssport,
    source_eportnum: texts.seport,
    destination_portnum: texts.dsport,
    destination_eportnum: texts.deport,
    app_value: appValueFormatShowInfo(label),
  };
}

/** The gateway's months count from 0. */
function filterName(now: Date): string {
  const day = [now.getFullYear(), now.getMonth(), now.getDate()];
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()];
  return `d_${day.join('_')}_t_${time.join('_')}`;
}
