import {
  isRecord,
  readList,
  readNumber,
  readPlaces,
  readRecord,
  readText,
} from '../transport/answer';
import { isOn } from './gateway-switch';

/** Handed back to the gateway exactly as it came. */
export type ObjectId = string | number;

/** One client of the home network, connected or not: an entry of `index_app.cgi`. */
export interface GatewayDevice {
  oid: ObjectId;
  /** The name that the user gave; empty without one. */
  Alias?: string | null;
  /** The name that the client reports; may be empty. */
  HostName?: string;
  /** 1 while connected. */
  Active?: number | string;
  IPAddress?: string;
  MACAddress?: string;
  AddressSource?: string;
  InterfaceType?: string;
}

/** The states of the gateway's own links, in the same answer. */
export interface LinkStatus {
  /** Missing where the gateway says nothing about its glass fibre. */
  gpon_status?: { Enable?: number | string };
  wireless_status: { SSID?: string; Enable?: number | string }[];
  lan_status: { Status?: string }[];
}

/** An entry of `wan_list_app.cgi`. */
export interface WanConnection {
  oid: ObjectId;
  Name?: string;
  type?: string;
}

/** A static lease of `dhcpv4_server_status_app.cgi`; both addresses are empty in a free slot. */
export interface StaticLease {
  oid?: ObjectId;
  Chaddr?: string;
  Yiaddr?: string;
}

/** The answer of `dhcpv4_server_status_app.cgi`. */
export interface DhcpServer {
  dhcp_status: {
    IPInterfaceIPAddress: string;
    IPInterfaceSubnetMask: string;
    /** The pool's ends; empty without a pool. */
    MinAddress: string;
    MaxAddress: string;
    /** Seconds. */
    DHCPLeaseTime: number;
    /** 1 while it gives out addresses. */
    DHCPServerEnable: unknown;
  };
  bind_mac: StaticLease[];
}

export interface MacFilterEntry {
  oid: ObjectId;
  MacAddress?: string;
}

/** The answer of `macfilter_status_app.cgi`. */
export interface MacFilter {
  Enable?: unknown;
  /** "BLOCKED": the list names who is kept out. Any other mode: who is let in. */
  ExcludeMode?: unknown;
  mac_filter_list: MacFilterEntry[];
}

/** One choice of a select; lists of the port forwarding and the overview add a member. */
export interface Option<Value extends string | number = string> {
  label: string;
  value: Value;
}

/** Why a form cannot go out, and which field is to blame. */
export type FormFault = readonly [message: string, field?: string];

export interface ClientOption extends Option<ObjectId> {
  clientIP: string;
}

/** One row of a gateway list screen, with the one record that its view screen shows. */
export interface ListRow<Detail = unknown> {
  name: string;
  id: ObjectId;
  items: [Detail];
}

export function readDevices(index: unknown): GatewayDevice[] {
  return readList<GatewayDevice>(index, 'devices_list');
}

export function readLinkStatus(index: unknown): LinkStatus {
  const status = readRecord(readRecord(index)['link_status'] ?? {});
  const { gpon_status } = status;
  return {
    ...(isRecord(gpon_status) && { gpon_status }),
    wireless_status: readList(status, 'wireless_status'),
    lan_status: readList(status, 'lan_status'),
  };
}

/** Other lists tell of a connection at its place in this one. */
export function readWanConnections(answer: unknown): WanConnection[] {
  return readPlaces<WanConnection>(answer, 'wan_list');
}

export function readDhcpServer(answer: unknown): DhcpServer {
  const status = readRecord(readRecord(answer)['dhcp_status']);
  return {
    dhcp_status: {
      IPInterfaceIPAddress: readText(status['IPInterfaceIPAddress']) ?? '',
      IPInterfaceSubnetMask: readText(status['IPInterfaceSubnetMask']) ?? '',
      MinAddress: readText(status['MinAddress']) ?? '',
      MaxAddress: readText(status['MaxAddress']) ?? '',
      DHCPLeaseTime: readNumber(status['DHCPLeaseTime']) ?? 0,
      DHCPServerEnable: status['DHCPServerEnable'],
    },
    bind_mac: readList(answer, 'bind_mac'),
  };
}

export function readMacFilter(answer: unknown): MacFilter {
  const { Enable, ExcludeMode } = readRecord(answer) as Partial<MacFilter>;
  const state = Enable === undefined ? undefined : Number(isOn(Enable, true));
  return { Enable: state, ExcludeMode, mac_filter_list: readList(answer, 'mac_filter_list') };
}

export function displayName(device: GatewayDevice): string {
  return (device.Alias === '' ? device.HostName : device.Alias) ?? '';
}

export function isConnected(device: GatewayDevice): boolean {
  return isOn(device.Active);
}

/** The clients that a select offers, each with its address. */
export function connectedClients(clients: readonly GatewayDevice[]): ClientOption[] {
  return clients.filter(isConnected).map((client) => ({
    label: displayName(client),
    value: client.oid,
    clientIP: client.IPAddress ?? '',
  }));
}

/** Only these connections are offered wherever the user chooses one. */
export function carriesInternet(connection: WanConnection): boolean {
  return typeof connection.Name === 'string' && connection.Name.includes('INTERNET');
}
