/*
 * Lists, adds and deletes port mappings in the home's model. Mappings are kept in groups, one for
 * a WAN connection, and a group carries the oid of its connection. On an addition readMappings
 * turns the form into one or more rules, which addEntry puts into the connection's group. A
 * deletion finds the group by the same oid and leaves the rest to removeEntry.
 */
import type { PortMapping } from '../model.ts';
import { addEntry, REFUSED, removeEntry, route, TAKEN } from '../route.ts';

const TRANSPORTS: Readonly<Record<string, string>> = { 1: 'TCP', 2: 'UDP' };

const MALFORMED = { result: 2 };
const UNKNOWN = { result: 3 };

/** The rules that a form asks for: one of the user's own, or one for each port of an application. */
function readMappings(form: URLSearchParams): Omit<PortMapping, 'oid'>[] {
  const application = form.get('appname') ?? '';
  const rule = (ports: (string | null)[], protocol = '') => {
    // Number turns a form field that is missing, and so null, into 0.
    const [external, externalEnd, internal, internalEnd] = ports.map(Number);
    return {
      X_QEL_COM_AppName: application === '0' ? '' : application,
      InternalClient: form.get('serverIp') ?? '',
      PortMappingDescription: form.get('en_map') === 'on' ? 'on' : '',
      ExternalPort: external!,
      X_QEL_COM_ExternalPortEnd: externalEnd!,
      InternalPort: internal!,
      X_QEL_COM_InternalPortEnd: internalEnd!,
      PortMappingProtocol: protocol,
    };
  };
  if (application === '0') {
    const names = ['etPortStart', 'etPortEnd', 'inPortStart', 'inPortEnd'];
    return [
      rule(
        names.map((name) => form.get(name)),
        form.get('proto') ?? '',
      ),
    ];
  }
  // Entries are joined by "~"; filter(Boolean) drops empty pieces, so a missing or empty list
  // gives no rules.
  const entries = (form.get('nat_value') ?? '').split('~').filter(Boolean);
  return entries.map((entry) => {
    // "x|80|81|8080|8081|2" gives the external range 80 to 81, the internal range 8080 to 8081 and
    // UDP; the first piece is not read.
    const parts = entry.split('|');
    return rule(parts.slice(1, 5), TRANSPORTS[parts[5] ?? '']);
  });
}

export const portMappingRoutes = [
  route('G', 'GET', 'portmaps_status_app.cgi', ({ model }) => ({
    port_mappings: model.portMappings,
  })),
  route('G', 'POST', 'portmaps_app.cgi', ({ model }, { form }) => {
    const groupOf = (oid: string | undefined) =>
      model.portMappings.find((group) => String(group.oid) === oid);

    switch (form.get('act')) {
      case 'Add': {
        // For the connection with oid 3 the form has to say "ip,3,1".
        const connection = model.wan.find(({ oid }) => form.get('wanif') === `ip,${oid},1`);
        if (!connection) return MALFORMED;
        let group = groupOf(String(connection.oid));
        // A connection gets its group with its first mapping. The pushed object is the one filled
        // below.
        if (!group) model.portMappings.push((group = { oid: connection.oid, portmaps: [] }));
        for (const mapping of readMappings(form)) addEntry(group.portmaps, mapping);
        return TAKEN;
      }
      case 'Del': {
        // In "3,x,7" the connection is 3 and the rule is 7; the middle piece is skipped.
        const [connection, , rule] = (form.get('id') ?? '').split(',');
        const answer = removeEntry(groupOf(connection)?.portmaps ?? [], rule);
        return answer === TAKEN ? TAKEN : UNKNOWN;
      }
      default:
        return REFUSED;
    }
  }),
];
