import { Constants } from '../../../providers/constants';
import {
  type ClientOption,
  type GatewayDevice,
  type ObjectId,
  type Option,
  type WanConnection,
  carriesInternet,
  connectedClients,
} from '../../../providers/gateway/gateway-records';
import { readList } from '../../../providers/transport/answer';

type Port = string | number;

/** A rule as `portmaps_status_app.cgi` tells it. */
export interface PortMapping {
  oid: ObjectId;
  /** The number of a predefined application or a name; empty for ports of the user's own. */
  X_QEL_COM_AppName?: string;
  /** The address of the client that gets the traffic. */
  InternalClient?: string;
  /** Empty while the rule does not act. */
  PortMappingDescription?: string;
  ExternalPort?: Port;
  X_QEL_COM_ExternalPortEnd?: Port;
  InternalPort?: Port;
  X_QEL_COM_InternalPortEnd?: Port;
  PortMappingProtocol?: string;
}

/** The rules of one WAN connection. */
export interface PortMappingGroup {
  oid: ObjectId;
  portmaps: PortMapping[];
}

/** A rule as the screens show it. */
export interface PortForwardRow {
  name: string;
  /** By which the gateway deletes it. */
  id: string;
  wanType: string;
  applicationName: string;
  wanConnection: string;
  wanPort: string;
  lanPort: string;
  deviceName: string;
  device: string;
  protocol: string;
  status: 'ACTIVE' | 'DEACTIVE';
}

export const CUSTOM = 0;
const APPLICATIONS = Constants.PORTFORWARDLISTCONSTANT;

export function readPortMappings(answer: unknown): PortMappingGroup[] {
  return readList<PortMappingGroup>(answer, 'port_mappings').map((group) => ({
    oid: group.oid,
    portmaps: readList<PortMapping>(group, 'portmaps'),
  }));
}

// ---------- What the list shows ----------

export function toRows(
  groups: readonly PortMappingGroup[],
  connections: readonly WanConnection[],
  clients: readonly GatewayDevice[],
): PortForwardRow[] {
  return groups.flatMap(({ oid, portmaps }) => {
    const connection = connections.find((each) => each.oid === oid);
    return portmaps.map((rule) => {
      const name = getAppName(rule.X_QEL_COM_AppName);
      return {
        name,
        id: `${oid},1,${rule.oid}`,
        wanType: connection?.type ?? '',
        applicationName: name,
        wanConnection: connection?.Name ?? '',
        wanPort: range(rule.ExternalPort, rule.X_QEL_COM_ExternalPortEnd),
        lanPort: range(rule.InternalPort, rule.X_QEL_COM_InternalPortEnd),
        deviceName: getDeviceName(clients, rule.InternalClient),
        device: rule.InternalClient ?? '',
        protocol: rule.PortMappingProtocol ?? '',
        status: rule.PortMappingDescription ? 'ACTIVE' : 'DEACTIVE',
      };
    });
  });
}

/** Only a plain number names one of the predefined applications; any other text speaks for itself. */
export function getAppName(appName: string | undefined): string {
  if (!appName) return 'Custom';
  const application = APPLICATIONS.find(({ value }) => value && String(value) === String(appName));
  return application?.label ?? String(appName);
}

function getDeviceName(clients: readonly GatewayDevice[], address: string | undefined): string {
  return clients.find((each) => each.HostName && each.IPAddress === address)?.HostName ?? '';
}

function range(start: Port = '', end: Port = ''): string {
  return `${start}~${end}`;
}

// ---------- What a new rule can be for ----------

export function clientOptions(clients: readonly GatewayDevice[]): ClientOption[] {
  return [
    { label: 'Custom', value: CUSTOM, clientIP: '192.168.1.0' },
    ...connectedClients(clients),
  ];
}

export function wanOptions(connections: readonly WanConnection[]): Option<ObjectId>[] {
  return connections
    .filter(carriesInternet)
    .map(({ Name = '', oid }) => ({ label: Name, value: oid }));
}

// ---------- What a new rule must not clash with ----------

/** A connection takes each application once, and ports of the user's own once. */
export function ruleExists(rules: readonly PortMapping[], application: number): boolean {
  const label = APPLICATIONS[application]?.label;
  return rules.some(({ X_QEL_COM_AppName: name }) =>
    application === CUSTOM ? !name : name === label || String(name) === String(application),
  );
}

/** How many rules the gateway would hold, over all its connections. */
export function ruleCount(groups: readonly PortMappingGroup[], application: number): number {
  const stored = groups.reduce((sum, { portmaps }) => sum + portmaps.length, 0);
  return stored + (application === CUSTOM ? 1 : portEntries(application).length);
}

/** One equal end of a range is enough. */
export function hasPortConflict(rules: readonly PortMapping[], application: number): boolean {
  return portEntries(application).some(([, ...ports]) =>
    rules.some((rule) =>
      [
        rule.ExternalPort,
        rule.X_QEL_COM_ExternalPortEnd,
        rule.InternalPort,
        rule.X_QEL_COM_InternalPortEnd,
      ].some((port, index) => Number(port) === Number(ports[index])),
    ),
  );
}

function portEntries(application: number): string[][] {
  const entries = APPLICATIONS[application]?.natValue.split('~') ?? [];
  return entries.filter(Boolean).map((entry) => entry.split('|'));
}
