import type { DynamicDnsService } from '../../settings';
import { type JsonRecord, readText } from '../transport/answer';
import { type ObjectId, type WanConnection, carriesInternet } from './gateway-records';
import { GatewaySwitch } from './gateway-switch';

/** The form of one connection's dynamic DNS. */
export interface DynamicDns {
  WanName: string;
  isEnabled: GatewaySwitch;
  /** The service, as the gateway names it. */
  ISPName: string;
  DomainName: string;
  UserName: string;
  Password: string;
  /** The connection, as a save names it; empty while no record of the gateway is shown. */
  ifname: string;
}

/**
 * A record of `ddns_status_app.cgi` belongs to the connection at its own place in the other list.
 * Without one the form is empty.
 */
export function toDynamicDns(
  services: readonly DynamicDnsService[],
  id?: ObjectId,
  records: readonly JsonRecord[] = [],
  connections: readonly WanConnection[] = [],
): DynamicDns {
  const belongs = records.map((record, place) => {
    const connection = connections[place];
    return Number(record['oid']) === Number(id) && !!connection && carriesInternet(connection);
  });
  const place = belongs.lastIndexOf(true);
  const { Name = '', type = '' } = connections[place] ?? {};
  const record = records[place] ?? {};
  const text = (member: string) => readText(record[member]) ?? '';
  const oid = text('oid');
  return {
    WanName: Name,
    isEnabled: new GatewaySwitch(record['Enable']),
    ISPName: text('ProviderName') || (services[0]?.value ?? ''),
    DomainName: text('FullyQualifiedDomainName'),
    UserName: text('UserName'),
    Password: text('Password'),
    ifname: oid && `${type},${oid},1,${oid}`,
  };
}
