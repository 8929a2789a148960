import { parseJson, readList, readText } from '../transport/answer';
import type { ObjectId } from './gateway-records';
import { type Verdict, isValidAddDomain, isValidAddDomainIp } from './gateway-validators';

/** A name in the home network, and the domain or the address that stands for it. */
export interface DnsMapping {
  oid: ObjectId;
  name: string;
  target: string;
}

/** One of the gateway's two lists of mappings, in its words and in ours. */
export interface DnsList {
  member: 'domain_to_domain' | 'domain_to_ip';
  /** What its entries call name and target in that answer. */
  entry: readonly [name: string, target: string];
  title: string;
  none: string;
  labels: readonly [name: string, target: string];
  /** The request that adds and deletes, and what it calls name and target. */
  url: 'addDeleteDnsDomain' | 'addDeleteDnsDomainIp';
  fields: readonly [name: string, target: string];
  check: (name: string, target: string) => Verdict;
  /** Whether a name can stand for several targets. */
  takesSeveral: boolean;
}

/** The mappings as last read; without a list before that. */
export type DnsStatus = Partial<Record<DnsList['member'], readonly DnsMapping[]>>;

export const DOMAIN_TO_DOMAIN: DnsList = {
  member: 'domain_to_domain',
  entry: ['SdomainName', 'DdomainName'],
  title: 'Domain to Domain',
  none: 'No Domain to Domain',
  labels: ['Origin Domain', 'New Domain'],
  url: 'addDeleteDnsDomain',
  fields: ['origindomain', 'newdomain'],
  check: isValidAddDomain,
  takesSeveral: false,
};

export const DOMAIN_TO_IP: DnsList = {
  member: 'domain_to_ip',
  entry: ['domainName', 'domainAddr'],
  title: 'Domain to IP Address',
  none: 'No Domain to IP',
  labels: ['Domain', 'IP Address'],
  url: 'addDeleteDnsDomainIp',
  fields: ['domainName', 'domainAddr'],
  check: isValidAddDomainIp,
  takesSeveral: true,
};

/** The gateway escapes apostrophes, which JSON does not know. */
export function readDnsStatus(text: string): Required<DnsStatus> {
  const answer = parseJson(text.replaceAll("\\'", "'"));
  const mappings = ({ member, entry: [name, target] }: DnsList) =>
    readList<Record<string, unknown>>(answer, member).map((entry) => ({
      oid: entry['oid'] as ObjectId,
      name: readText(entry[name]) ?? '',
      target: readText(entry[target]) ?? '',
    }));
  return { domain_to_domain: mappings(DOMAIN_TO_DOMAIN), domain_to_ip: mappings(DOMAIN_TO_IP) };
}

/** Blanks around a name make no difference, letter case does. */
export function isMapped(
  list: DnsList,
  { name, target }: Omit<DnsMapping, 'oid'>,
  stored: readonly DnsMapping[] = [],
): boolean {
  return stored.some(
    (each) => isSame(each.name, name) && (!list.takesSeveral || isSame(each.target, target)),
  );
}

function isSame(one: string, other: string): boolean {
  return one.trim() === other.trim();
}
