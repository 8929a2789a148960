import { type DeviceKind, type DeviceRecord, device } from './devices.ts';
import type {
  Account,
  AutomationRule,
  Client,
  Command,
  HomeModel,
  Notification,
  PortMapping,
  Priority,
  Recording,
  Scene,
  WirelessNetwork,
} from './model.ts';

/**
 * One list for the whole process, also printed at the start by main.ts. createHome clones it, so
 * that a password changed in one home does not reach the next.
 */
export const sampleAccounts: readonly Account[] = [
  account('admin', 'p&w=1', 10),
  account('family', 'family1', 11),
  account('gateway', 'gateway1', 1),
  account('guest', 'guest1', 0),
];

/**
 * Derives the second sign-in from the name: "admin" gets "iot-admin" with "iot&admin=1". The "&"
 * and "=" have a meaning in form data and queries, so these passwords only survive there when they
 * are escaped.
 */
function account(name: string, password: string, prio: Priority): Account {
  return { name, password, prio, iotLogin: `iot-${name}`, iotPassword: `iot&${name}=1` };
}

/**
 * The keys become ids, "living" turning into "room:living", and are the only rooms that `at` in
 * createDevices accepts. Their order here is the order of the rooms in the model.
 */
const ROOMS = {
  lobby: 'Lobby',
  living: 'Living room',
  dining: 'Dining room',
  kitchen: 'Kitchen',
  hallway: 'Hallway',
  bedroom: 'Bedroom',
  garage: 'Garage',
};

/** A lived-in house with every kind of device, a few of them in trouble. */
export function createHome(): HomeModel {
  // Made first and kept in a variable, since the notifications take their names and types from
  // these same records.
  const devices = createDevices();
  // Each call must give new objects all the way down. SimulatedHome.reset copies this result over
  // the old model member by member, so anything shared between two calls would carry changes
  // across a reset.
  return {
    accounts: structuredClone([...sampleAccounts]),
    devices,
    rooms: Object.entries(ROOMS).map(([id, name]) => ({ endpointclientname: `room:${id}`, name })),
    scenes: createScenes(),
    rules: createRules(),
    notifications: createNotifications(devices),
    recordings: createRecordings('wifi:driveway'),
    recordMode: 'remote',
    cameraIsOpen: false,
    limits: { rooms: 32, scenes: 32, rules: 32 },
    phones: {},

    clients: createClients(),
    wifi: [
      wirelessNetwork(1, '2.4G', 'Elmhouse'),
      wirelessNetwork(2, '2.4G', 'Elmhouse guests', { Enable: 0 }),
      wirelessNetwork(5, '5G', 'Elmhouse 5G', { Channel: 36 }),
    ],
    lan: [{ Status: 'Up' }, { Status: 'Up' }, { Status: 'NoLink' }, { Status: 'NoLink' }],
    wan: [
      { oid: 1, Name: '1_TR069_R_VID_10', type: 'IP' },
      { oid: 2, Name: '2_INTERNET_R_VID_20', type: 'IP' },
    ],
    dhcp: {
      dhcp_status: {
        IPInterfaceIPAddress: '192.168.1.1',
        IPInterfaceSubnetMask: '255.255.255.0',
        MinAddress: '192.168.1.10',
        MaxAddress: '192.168.1.200',
        DHCPLeaseTime: 86_400,
        DHCPServerEnable: 1,
      },
      bind_mac: [
        { oid: 1, Chaddr: 'AA:BB:CC:00:00:05', Yiaddr: '192.168.1.23' },
        ...[2, 3, 4, 5, 6, 7, 8].map((oid) => ({ oid, Chaddr: '', Yiaddr: '' })),
      ],
    },
    time: {
      Enable: 1,
      NTPServer1: 'time.nist.gov',
      NTPServer2: '',
      NTPServer3: '',
      X_CT_COM_NTPSyncInterval: 86_400,
      LocalTimeZone: '+01:00',
      LocalTimeZoneName: 'Amsterdam, Berlin, Bern, Rome, Stockholm, Vienna',
    },
    filters: {
      mac: {
        Enable: 1,
        ExcludeMode: 'BLOCKED',
        mac_filter_list: [{ oid: 7, MacAddress: 'AA:BB:CC:00:00:06' }],
      },
      url: {
        Enable: 1,
        ExcludeMode: 'Exclude',
        urlListObj: [
          { oid: 3, UrlAddress: 'http://ads.example.com', PortNumber: 80 },
          { oid: 4, UrlAddress: 'https://games.example.net', PortNumber: 443 },
        ],
      },
      ip: {
        Enable: 0,
        ip_black_filter_list: [
          {
            oid: 3,
            ClassInterface: 'WAN',
            SourceIPAddress: '192.168.1.20',
            SourceNetMask: '',
            DestinationIPAddress: '',
            DestinationNetMask: '',
            AppName: '8',
            SourcePortStart: '',
            SourcePortEnd: '',
            DestinationPortStart: '',
            DestinationPortEnd: '',
          },
        ],
      },
    },
    dns: {
      domain_to_domain: [{ oid: 1, SdomainName: 'nas.home', DdomainName: "ann's.example" }],
      domain_to_ip: [{ oid: 4, domainName: 'printer.home', domainAddr: '192.168.1.30' }],
    },
    dynamicDns: [],
    portMappings: [{ oid: 2, portmaps: createPortMappings() }],
    dmz: [
      { oid: 1, Enable: 0, InternalClient: '' },
      { oid: 2, Enable: 0, InternalClient: '' },
    ],
    alg: {
      FTPEnable: 1,
      TFTPEnable: 0,
      SIPEnable: 0,
      H323Enable: 0,
      RTSPEnable: 0,
      L2TPEnable: 0,
      IPSECEnable: 0,
      PPTPEnable: 1,
    },
    firewall: { Enable: 1, Level: 'medium' },
    gateway: {
      WanInternetStatus: 1,
      Capabilities: [
        { Capability: 'WIFI2.4G', Enable: 1 },
        { Capability: 'WIFI5G', Enable: 1 },
      ],
      device: {
        ProductClass: 'HG-4',
        Vendor: 'Acme',
        SerialNumber: 'AC00112233',
        HardwareVersion: '1.2',
        AdditionalSoftwareVersion: '3.0',
        SoftwareVersion: '3.4.1',
        UpTime: 1_234_567,
      },
      ethernet: { Enable: 1, MACAddress: 'AA:BB:CC:00:00:01' },
      opticalModule: {
        BiasCurrent: 12,
        SupplyVottage: 3.3,
        TransceiverTemperature: 41.5,
        RXPower: 500,
        TXPower: 20_000,
      },
    },

    reportDelay: 200,
    controllerMode: 'idle',
    pairingDelay: 4000,
  };
}

/**
 * Scenes, rules and recordings name these devices by their id, the second argument. Renaming
 * "zw:stairs", for example, would leave the condition of the rule "Light the stairs" pointing at
 * nothing.
 */
function createDevices(): DeviceRecord[] {
  // Puts a device into a room by the id that createHome gives that room. Devices made without it,
  // such as the controller and the porch light, get no room here. `more` is spread last and would
  // win over the room.
  const at = (room: keyof typeof ROOMS, more: Partial<DeviceRecord> = {}) => ({
    isCollectionMember: `room:${room}`,
    ...more,
  });
  // Shared by several devices but only ever spread into new objects here, or passed on to `at`,
  // which does the same.
  const favourite = { isFavourite: true };
  return [
    device('Controller', 'controller', 'Controller'),
    device('lampmount', 'zw:reading-lamp', 'Reading lamp', at('living', favourite)),
    device('dimmer', 'zw:dining-table', 'Dining table', at('dining', favourite), {
      IPSOActuation: [{ dimmer: 64 }],
    }),
    device('plug', 'zw:coffee-maker', 'Coffee maker', at('kitchen', favourite)),
    device(
      'doorlock',
      'zw:front-door',
      'Front door',
      at('hallway', { ...favourite, batteryLevel: 9, batteryState: 1 }),
    ),
    device('thermostat', 'zw:radiator', 'Radiator', at('living', favourite)),
    device('lightbulb', 'zb:ceiling', 'Ceiling', at('living')),
    device('multisensor', 'zw:climate', 'Sofa corner', at('living')),
    device('contactsensor', 'zw:balcony', 'Balcony door', at('living')),
    device('plug', 'zw:record-player', 'Record player', at('living')),
    device('motionsensor', 'zw:stairs', 'Stairs', at('hallway', { errorCode: 10009 })),
    device('doorbell', 'zb:door-bell', 'Door bell', at('hallway')),
    device(
      'smokedetector',
      'zw:smoke-alarm',
      'Smoke alarm',
      at('hallway', { eventSeverity: 'Emergency' }),
    ),
    device('dimmer', 'zw:porch', 'Porch light', { ...favourite, status: 'offline' }),
    device('plugmeter', 'zw:washer', 'Washing machine', at('kitchen')),
    device('contactsensor', 'zw:fridge', 'Fridge', at('kitchen', { errorCode: 10013 })),
    device('lightbulb', 'zb:bedside', 'Bedside lamp', at('bedroom'), {
      IPSOActuation: [{ onOff: false, dimmer: 0 }],
    }),
    device('thermostat', 'zw:air-conditioner', 'Air conditioner', at('bedroom'), {
      IPSOTemperature: [{ sensorValue: 26 }],
      ClimateControl: [{ controlMode: 'COOL' }],
    }),
    device('multisensor', 'zw:bedroom', 'Window sill', at('bedroom'), {
      IPSOTemperature: [{ sensorValue: 18 }],
      IPSOHumidity: [{ sensorValue: 55 }],
    }),
    device('camera', 'wifi:driveway', 'Driveway', at('garage', favourite)),
    device('siren', 'zw:siren', 'Siren', at('garage')),
    device('motionsensor', 'zw:garage', 'Garage', at('garage'), {
      IPSOOnOffSwitch: [{ digitalInputState: true }],
    }),
    device('repeater', 'zw:extender', 'Range extender', at('lobby')),
    device('repeater', 'zw:garden', 'Garden extender', at('garage', { status: 'offline' })),
    device('unknown', 'zb:valve', 'Water valve', at('lobby', { nonPreferred: true })),
    device('', 'zb:half-joined', ''),
  ];
}

/**
 * The property is a path of capability, instance and member, as in "IPSOActuation/0/dimmer".
 * Several paths can stand in one setting, parted by commas, with their values joined in the same
 * way.
 */
type Setting = [uid: string, memberProperty: string, memberValue: unknown];

function createScenes(): Scene[] {
  // Numbers the commands by their place in the scene, which keeps their ids distinct: the five of
  // "good-night" run from "good-night-0" to "good-night-4". Two scenes must not share an id, or
  // their commands would collide as well.
  const scene = (
    id: string,
    name: string,
    isFavourite: boolean,
    ...settings: Setting[]
  ): Scene => ({
    endpointclientname: `scene:${id}`,
    name,
    sceneController: { isFavourite, status: 'idle' },
    commands: settings.map((setting, index) => command(`${id}-${index}`, setting)),
  });
  // Switch values are the strings "true" and "false" here, while dimmer levels and set points are
  // numbers. The colour setting joins three paths and five numbers into one command.
  return [
    scene(
      'good-night',
      'Good night',
      true,
      ['zw:reading-lamp', 'IPSOActuation/0/onOff', 'false'],
      ['zw:dining-table', 'IPSOActuation/0/dimmer', 0],
      ['zw:front-door', 'DoorLockKeyPad/0/lockState', 'LOCK'],
      ['zw:radiator', 'IPSOSetPoint/0/setPointValue', 17],
      ['zw:radiator', 'ClimateControl/0/controlMode', 'HEAT'],
    ),
    scene(
      'movie',
      'Movie time',
      true,
      [
        'zb:ceiling',
        'ColourControl/0/rgbValue,ColourControl/0/warmWhiteValue,ColourControl/0/coolWhiteValue',
        '90,40,200,0,0',
      ],
      ['zb:ceiling', 'IPSOActuation/0/dimmer', 20],
      ['zw:reading-lamp', 'IPSOActuation/0/onOff', 'false'],
    ),
    scene('breakfast', 'Breakfast', false, ['zw:coffee-maker', 'IPSOActuation/0/onOff', 'true']),
    scene('away', 'Away', false, ['zw:siren', 'IPSOActuation/0/onOff', 'true']),
  ];
}

/**
 * Leaves `commandType` out, which the model describes for rules only. createRules therefore writes
 * its commands itself instead of calling this.
 */
function command(commandUid: string, [uid, memberProperty, memberValue]: Setting): Command {
  return { uid, memberProperty, memberValue, commandUid };
}

function createRules(): AutomationRule[] {
  // Fills in an enabled device rule that fires on any condition; the given `ruleController` is
  // spread afterwards and overrides single members, as `enable: 0` does for "Too warm". A rule has
  // exactly one command here, hence the fixed ending "-0".
  const rule = (
    id: string,
    name: string,
    ruleController: Partial<AutomationRule['ruleController']>,
    conditions: AutomationRule['conditions'],
    action: Omit<Command, 'commandUid'>,
  ): AutomationRule => ({
    endpointclientname: `rule:${id}`,
    name,
    ruleController: {
      enable: 1,
      allOranyCondition: 'ANY',
      ruleType: 'IF-THEN',
      appType: 0,
      for: '0',
      ...ruleController,
    },
    conditions,
    commands: [{ ...action, commandUid: `${id}-0` }],
    eventSeverity: 'Info',
  });
  // `appType` has to fit the shape of the conditions: those with `hh` and `mm` need 1, those with
  // a `uid` keep the default 0. Together the four rules use each command type: two set a device,
  // "Good morning" runs a scene, and "Lie in" switches "rule:morning" off.
  return [
    rule(
      'stairs',
      'Light the stairs',
      { allOranyCondition: 'ALL' },
      [
        {
          uid: 'zw:stairs',
          memberProperty: 'IPSOOnOffSwitch/0/digitalInputState',
          memberValue: true,
          constraint: 'eq',
          conditionUid: 'stairs-0',
        },
        {
          uid: 'zw:balcony',
          memberProperty: 'IPSOOnOffSwitch/0/digitalInputState',
          memberValue: false,
          constraint: 'eq',
          conditionUid: 'stairs-1',
        },
      ],
      {
        uid: 'zw:reading-lamp',
        memberProperty: 'IPSOActuation/0/onOff',
        memberValue: 'true',
        commandType: 0,
      },
    ),
    rule(
      'warm',
      'Too warm',
      { enable: 0 },
      [
        {
          uid: 'zw:climate',
          memberProperty: 'IPSOTemperature/0/sensorValue',
          memberValue: 25,
          constraint: 'gt',
          conditionUid: 'warm-0',
        },
      ],
      {
        uid: 'zw:air-conditioner',
        memberProperty: 'ClimateControl/0/controlMode',
        memberValue: 'COOL',
        commandType: 0,
      },
    ),
    rule(
      'morning',
      'Good morning',
      { appType: 1 },
      [{ hh: 7, mm: 5, ss: 0, days: 'mon,tue,wed,thu,fri', conditionUid: 'morning-0' }],
      { uid: 'scene:breakfast', commandType: 1 },
    ),
    rule(
      'holiday',
      'Lie in',
      { appType: 1 },
      [{ hh: 22, mm: 0, ss: 0, days: 'fri', conditionUid: 'holiday-0' }],
      { uid: 'rule:morning', memberValue: false, commandType: 2 },
    ),
  ];
}

/** What happened lately, in the words of each kind of device. */
function createNotifications(devices: DeviceRecord[]): Notification[] {
  // The keys also decide which devices appear at all. The first text of a pair is used in even
  // rounds through the devices, the second in odd ones, so both must be there even if they are
  // equal, as for the doorbell.
  const messages: Partial<Record<string, [string, string]>> = {
    doorlock: ['Locked', 'Unlocked'],
    contactsensor: ['Closed', 'Opened'],
    motionsensor: ['No more motion', 'Motion detected'],
    lampmount: ['Switched off', 'Switched on'],
    doorbell: ['Rung', 'Rung'],
    camera: ['Online', 'Offline'],
  };
  // At least one device must remain. With an empty list the index below would be NaN, and taking
  // the record apart would throw.
  const sources = devices.filter(({ deviceType }) => messages[deviceType]);
  const now = Math.floor(Date.now() / 1000);
  // Goes round the devices in turn, so neighbouring entries come from different devices as long as
  // there are two or more.
  return Array.from({ length: 45 }, (_, index) => {
    const { endpointclientname, name, deviceType } = sources[index % sources.length]!;
    // The id is eight hexadecimal digits filled up with zeros to 24, so index 10 starts with
    // "5f00000a". The `& 1` drops the fraction and keeps the parity of the round: with eight
    // sources, index 11 gives 1.375, hence 1 and the second text. Index 0 lies 3 minutes back and
    // each further one 47 minutes more, which keeps the list newest first, as the model demands.
    return {
      notificationID: { $oid: (0x5f00_0000 + index).toString(16).padEnd(24, '0') },
      endpointclientname,
      name,
      message: messages[deviceType]![(index / sources.length) & 1]!,
      deviceType,
      eventType: 'DEVICE_STATUS_CHANGE',
      eventSeverity: 'Info',
      timestamp: String(now - 60 * (index * 47 + 3)),
      timeZone: 'GMT+01:00',
    };
  });
}

function createRecordings(camera: string): Recording[] {
  const now = Math.floor(Date.now() / 1000);
  // Written with a space, as in "GMT +01:00", unlike the fixed zone of the notifications. The
  // offset is today's, even for a recording from the other side of a clock change.
  const timeZone = `GMT ${zoneOf(new Date())}`;
  // Hours before now, rising, so that the newest recording comes first. The last one, at 2000
  // hours, is about 83 days old.
  const seen: [hours: number, picture: string][] = [
    [1, 'leaving'],
    [5, 'cat'],
    [24, 'visitor'],
    [27, 'arriving'],
    [30, 'child'],
    [33, 'postman'],
    [75, 'noon'],
    [400, 'walker'],
    [2000, 'leaving'],
  ];
  return seen.map(([hours, picture], index) => {
    // A picture may occur twice, so the position makes the name and the `fileID` unique:
    // "leaving-1.webm" and "leaving-9.webm". Both share the thumbnail "leaving.jpg".
    const fileName = `${picture}-${index + 1}.webm`;
    return {
      endpointclientname: camera,
      fileID: `${camera}/${fileName}`,
      fileName,
      url: `recordings/${fileName}`,
      thumbNailUrl: `recordings/${picture}.jpg`,
      timestamp: String(now - hours * 3600),
      timeZone,
    };
  });
}

/** The zone of this machine, such as "+01:00": the house stands where somebody looks at it. */
function zoneOf(date: Date): string {
  // getTimezoneOffset counts the minutes that local time is behind UTC, so its sign is turned
  // round: -60 becomes 60 for "+01:00".
  const ahead = -date.getTimezoneOffset();
  // Works on the absolute value, because rounding a negative one down would give an hour too many.
  // 330 minutes give 5.5 and 30, hence "05" and "30".
  const [hours, minutes] = [Math.abs(ahead) / 60, Math.abs(ahead) % 60].map((part) =>
    String(Math.floor(part)).padStart(2, '0'),
  );
  // At UTC `ahead` is a negative zero, which is not below 0, so the result is "+00:00".
  return `${ahead < 0 ? '-' : '+'}${hours}:${minutes}`;
}

function createClients(): Client[] {
  const client = (
    number: number,
    HostName: string,
    InterfaceType: string,
    more: Partial<Client> = {},
  ): Client => ({
    oid: number,
    Alias: '',
    HostName,
    Active: 1,
    IPAddress: `192.168.1.${18 + number}`,
    MACAddress: `AA:BB:CC:00:00:0${number}`,
    AddressSource: 'DHCP',
    InterfaceType,
    ...more,
  });
  return [
    client(1, 'annas-phone', '802.11ac', { Alias: "Anna's phone", IPAddress: '192.168.1.64' }),
    client(2, 'tablet', '802.11ac'),
    client(3, 'work-laptop', 'Ethernet', { Alias: 'Work laptop' }),
    client(4, 'tv-living', '802.11', { Alias: 'Living room TV', AddressSource: 'Static' }),
    client(5, 'printer', 'Ethernet', { Active: 0 }),
    client(6, 'kitchen-radio', '802.11'),
    client(7, 'desktop-7f21c0-studio-upstairs-left-corner', 'Ethernet', { Active: 0 }),
  ];
}

function createPortMappings(): PortMapping[] {
  // Computes the address with the same 18 as createClients, so `client` is the number used there:
  // 5 is the printer, 3 the work laptop. Start and end are equal, so each rule covers a single
  // port.
  const mapping = (oid: number, client: number, external: number, internal: number) => ({
    oid,
    X_QEL_COM_AppName: '',
    InternalClient: `192.168.1.${18 + client}`,
    PortMappingDescription: 'on',
    ExternalPort: external,
    X_QEL_COM_ExternalPortEnd: external,
    InternalPort: internal,
    X_QEL_COM_InternalPortEnd: internal,
    PortMappingProtocol: 'TCP',
  });
  // The empty description makes the first rule one that does not act, while the second keeps "on".
  return [
    { ...mapping(1, 5, 8631, 631), PortMappingDescription: '' },
    { ...mapping(2, 3, 3389, 3389), X_QEL_COM_AppName: '11' },
  ];
}

/** A WPA2 network with a key, on a radio that chooses its channel by itself. */
export function wirelessNetwork(
  oid: number,
  Type: WirelessNetwork['Type'],
  SSID: string,
  more: Partial<WirelessNetwork> = {},
): WirelessNetwork {
  // `more` comes last and can replace any member, even those derived from `Type`. Channel 6 occurs
  // only in the 2.4G list, so a 5G network should bring its own, as createHome does with 36.
  return {
    oid,
    Type,
    PossibleChannels: Type === '2.4G' ? '1,2,3,4,5,6,7,8,9,10,11' : '36,40,44,48;36,44;36',
    X_CT_COM_APModuleEnable: 1,
    Standard: Type === '2.4G' ? 'b,g,n' : 'a,n,ac',
    Channel: 6,
    AutoChannelEnable: 1,
    X_CT_COM_Powerlevel: 100,
    X_CT_COM_ChannelWidth: 0,
    SSID,
    Enable: 1,
    X_CT_COM_SSIDHide: 0,
    BeaconType: '11i',
    WPAAuthenticationMode: 'PSKAuthentication',
    BasicEncryptionModes: 'None',
    BasicAuthenticationMode: 'None',
    WEPEncryptionLevel: '40-bit',
    WEPKey: '',
    WPAEncryptionModes: 'AESEncryption',
    PreSharedKey: 'under the elm',
    WPSEnable: 0,
    WPSMode: 'PBC',
    radiusServerIp: '',
    radiusPort: 1812,
    radiusPassword: '',
    X_QEL_COM_radiusServerIp2: '',
    X_QEL_COM_radiusPort2: 1812,
    X_QEL_COM_radiusPassword2: '',
    Port_mode: 0,
    Total_max_user: 32,
    Max_user: 16,
    ...more,
  };
}

/** A house to measure speed with: devices of the common kinds, evenly spread over the rooms. */
export function createBigHome({ devices = 300, rooms = 20 } = {}): HomeModel {
  // There are ten kinds, and `isFavourite` below also repeats every ten devices. The favourites
  // are therefore always the first three kinds; another kind in this list would spread them over
  // the others.
  const kinds: DeviceKind[] = [
    'lampmount',
    'dimmer',
    'lightbulb',
    'multisensor',
    'plug',
    'contactsensor',
    'thermostat',
    'motionsensor',
    'plugmeter',
    'doorlock',
  ];
  const roomIds = Array.from({ length: rooms }, (_, index) => `room:${index + 1}`);
  // What is not replaced here stays as createHome made it. Scenes and rules are emptied because
  // theirs name devices that this house does not have. Rooms are filled one after the other: with
  // 300 devices and 20 rooms, indexes 0 to 14 go to "room:1" and 15 to "room:2". The quotient
  // stays below `rooms`, since the index stays below `devices`.
  return {
    ...createHome(),
    rooms: roomIds.map((endpointclientname, index) => ({
      endpointclientname,
      name: index === 0 ? 'Lobby' : `Room ${index + 1}`,
    })),
    devices: Array.from({ length: devices }, (_, index) =>
      device(kinds[index % kinds.length]!, `zw:${index + 1}`, `Device ${index + 1}`, {
        isCollectionMember: roomIds[Math.floor((index * rooms) / devices)]!,
        isFavourite: index % 10 < 3,
      }),
    ),
    scenes: [],
    rules: [],
  };
}
