import type { DeviceRecord } from './devices.ts';

/** The rank at the gateway: user, administrator, IoT administrator, IoT user. */
export type Priority = 0 | 1 | 10 | 11;

export interface Account {
  name: string;
  password: string;
  prio: Priority;
  /** The account's own sign-in at the IoT module. */
  iotLogin: string;
  iotPassword: string;
}

/** Its members are the devices whose `isCollectionMember` names it. */
export interface Room {
  endpointclientname: string;
  name: string;
}

export interface Command {
  uid: string;
  memberProperty?: string;
  memberValue?: unknown;
  /** In rules: 0 sets a device, 1 runs a scene, 2 switches a rule. */
  commandType?: number;
  commandUid: string;
}

export interface Scene {
  endpointclientname: string;
  name: string;
  /** The status is "idle" or "running"; running a scene does not change it. */
  sceneController: { isFavourite: boolean; status: string };
  commands: Command[];
}

export interface DeviceCondition {
  uid: string;
  memberProperty: string;
  memberValue: unknown;
  constraint: 'eq' | 'gt' | 'lt';
  conditionUid: string;
}

export interface TimeCondition {
  hh: number | string;
  mm: number | string;
  ss: number;
  /** Such as "mon,fri". */
  days: string;
  conditionUid: string;
}

export interface AutomationRule {
  endpointclientname: string;
  name: string;
  ruleController: {
    enable: number;
    allOranyCondition: 'ANY' | 'ALL';
    ruleType: 'IF-THEN';
    /** 0: device conditions, 1: a time. */
    appType: number;
    for: string;
  };
  conditions: (DeviceCondition | TimeCondition)[];
  commands: Command[];
  eventSeverity: string;
}

export interface Notification {
  notificationID: { $oid: string };
  endpointclientname: string;
  name: string;
  message: string;
  deviceType: string;
  eventType: string;
  eventSeverity: string;
  /** Seconds since 1970. */
  timestamp: string;
  timeZone: string;
}

export interface Recording {
  endpointclientname: string;
  fileID: string;
  fileName: string;
  /** A path below whoever keeps the file, or a whole address. */
  url: string;
  thumbNailUrl: string;
  timestamp: string;
  timeZone: string;
}

/** A device in the gateway's own network. */
export interface Client {
  oid: number;
  Alias: string;
  HostName: string;
  Active: 0 | 1;
  IPAddress: string;
  MACAddress: string;
  AddressSource: string;
  InterfaceType: string;
}

/** A network of one of the radios, together with the settings of that radio. */
export interface WirelessNetwork {
  oid: number;
  Type: '2.4G' | '5G';
  SSID: string;
  Enable: 0 | 1;
  /** For each channel width a list; semicolons part them. */
  PossibleChannels: string;
  /** What else `wlan_status_app.cgi` tells. */
  [member: string]: string | number;
}

/** One rule that forwards ports to a client. */
export interface PortMapping {
  oid: number;
  /** The number of a predefined application; empty for ports of the user's own. */
  X_QEL_COM_AppName: string;
  InternalClient: string;
  /** Empty while the rule does not act. */
  PortMappingDescription: string;
  ExternalPort: number;
  X_QEL_COM_ExternalPortEnd: number;
  InternalPort: number;
  X_QEL_COM_InternalPortEnd: number;
  PortMappingProtocol: string;
}

/** The gateway's address and what it gives out. */
export interface DhcpServer {
  dhcp_status: {
    IPInterfaceIPAddress: string;
    IPInterfaceSubnetMask: string;
    MinAddress: string;
    MaxAddress: string;
    /** Seconds. */
    DHCPLeaseTime: number;
    DHCPServerEnable: 0 | 1;
  };
  /** A fixed number of slots; both addresses are empty in a free one. */
  bind_mac: { oid: number; Chaddr: string; Yiaddr: string }[];
}

/** Where the gateway takes its time from. */
export interface TimeSettings {
  Enable: 0 | 1;
  NTPServer1: string;
  NTPServer2: string;
  NTPServer3: string;
  /** Seconds. */
  X_CT_COM_NTPSyncInterval: number;
  LocalTimeZone: string;
  LocalTimeZoneName: string;
  /** Stops the clock: without them it goes with the desk's own. */
  day?: number;
  month?: number;
  year?: number;
  hour?: number;
  min?: number;
  sec?: number;
}

/** A rule of the IP filter, as `ipfilter_status_app.cgi` tells it. */
export interface IpFilterRule {
  oid: number;
  /** "WAN" drops what leaves the home, "LAN" what enters it. */
  ClassInterface: string;
  /** The home's side for "WAN", the other side for "LAN". */
  SourceIPAddress: string;
  SourceNetMask: string;
  DestinationIPAddress: string;
  DestinationNetMask: string;
  /** The number of the protocol or application. */
  AppName: string;
  SourcePortStart: string;
  SourcePortEnd: string;
  DestinationPortStart: string;
  DestinationPortEnd: string;
}

/** The dynamic DNS of one WAN connection, whose number it bears. */
export interface DynamicDns {
  oid: number;
  Enable: 0 | 1;
  ProviderName: string;
  FullyQualifiedDomainName: string;
  UserName: string;
  Password: string;
}

export interface HomeModel {
  accounts: Account[];

  devices: DeviceRecord[];
  rooms: Room[];
  scenes: Scene[];
  rules: AutomationRule[];
  /** Newest first. */
  notifications: Notification[];
  recordings: Recording[];
  /** "remote" when the remote server keeps the recordings; otherwise the camera does. */
  recordMode: string;
  /** A browser's pictures bring no account along: they come once the phone has signed in. */
  cameraIsOpen: boolean;
  /** How much the IoT module takes. */
  limits: { rooms: number; scenes: number; rules: number };
  /** Phones that want push messages, by their identifier. */
  phones: Record<string, { notificationToken?: unknown; appStatus?: unknown }>;

  clients: Client[];
  wifi: WirelessNetwork[];
  lan: { Status: 'Up' | 'NoLink' }[];
  wan: { oid: number; Name: string; type: string }[];
  dhcp: DhcpServer;
  time: TimeSettings;
  filters: {
    mac: {
      Enable: 0 | 1;
      ExcludeMode: 'BLOCKED' | 'FORWARD';
      mac_filter_list: { oid: number; MacAddress: string }[];
    };
    url: {
      Enable: 0 | 1;
      ExcludeMode: 'Include' | 'Exclude';
      urlListObj: { oid: number; UrlAddress: string; PortNumber: number }[];
    };
    ip: { Enable: 0 | 1; ip_black_filter_list: IpFilterRule[] };
  };
  dns: {
    domain_to_domain: { oid: number; SdomainName: string; DdomainName: string }[];
    domain_to_ip: { oid: number; domainName: string; domainAddr: string }[];
  };
  /** Of the WAN connections that were ever given any. */
  dynamicDns: DynamicDns[];
  /** The rules that forward ports, for each of the WAN connections that has any. */
  portMappings: { oid: number; portmaps: PortMapping[] }[];
  /** One for each WAN connection. */
  dmz: { oid: number; Enable: 0 | 1; InternalClient: string }[];
  /** The protocols that get help through the firewall, such as `FTPEnable`. */
  alg: Record<string, 0 | 1>;
  firewall: { Enable: 0 | 1; Level: 'high' | 'medium' | 'low' };
  gateway: {
    WanInternetStatus: 0 | 1;
    Capabilities: { Capability: string; Enable: 0 | 1 }[];
    /** What the gateway tells about itself. */
    device: Record<string, string | number>;
    /** Its own place in the home network; the addresses are those of the DHCP server. */
    ethernet: { Enable: 0 | 1; MACAddress: string };
    opticalModule: Record<string, string | number>;
  };

  /** Milliseconds from a command to the device's own report; "never" withholds the report. */
  reportDelay: number | 'never';
  /** The last word that the IoT module's radio was told, such as "zwaveinclusion". */
  controllerMode: string;
  /** Milliseconds until somebody presses the button of a device to pair or unpair it. */
  pairingDelay: number | 'never';
}
