import type { ListRow, ObjectId, Option } from './gateway-records';
import {
  type Verdict,
  getExistingIP,
  isValidIP,
  isValidMustTextBoxValue,
  isValidRemoteIPValue,
} from './gateway-validators';

/** "WAN" drops what leaves the home, "LAN" what enters it. */
export type FilterDirection = 'WAN' | 'LAN';

export interface IpFilterForm {
  localIP?: string;
  remoteIP?: string;
  /** The source mask. */
  subnet?: string;
  /** The destination mask. */
  maskIP?: string;
  ssport?: string;
  seport?: string;
  dsport?: string;
  deport?: string;
}

interface Protocol {
  code: number;
  label: string;
  /** The fixed ports of an application, "" without any; absent for plain protocols. */
  ports?: { tcp: string; udp: string };
}

const TCP = 1;
const UDP = 2;

/** There is no code 3: from 4 on, the add screen finds a code at the place before its own number. */
const PROTOCOLS: readonly Protocol[] = [
  { code: 0, label: 'ALL' },
  { code: TCP, label: 'TCP' },
  { code: UDP, label: 'UDP' },
  { code: 4, label: 'ICMP' },
  application(5, 'IGMPV3LITE', '465', '465'),
  application(6, 'FTP', '21'),
  application(7, 'TELNET', '23'),
  application(8, 'HTTP', '80, 8080'),
  application(9, 'HTTPS', '443'),
  application(10, 'IMAP', '143, 220, 585, 993'),
  application(11, 'IMAP3', '220', '220'),
  application(12, 'IMAP4', '585, 993', '585, 993'),
  application(13, 'IMAPS', '993', '993'),
  application(14, 'POP', '109', '109'),
  application(15, 'POP2', '109', '109'),
  application(16, 'POP3', '110, 995'),
  application(17, 'SMTP', '25'),
  application(18, 'SSH', '22'),
  application(19, 'DNS', '53', '53'),
  application(20, 'NTP', '563, 580, 2514', '563, 580, 2514'),
  application(21, 'H323', '1023, 1502, 1504, 1730, 1732, 65534', '1024, 65535'),
  application(22, 'SIP', '5060', '5060'),
  application(23, 'RTP', '5004, 5005', '5004, 5005'),
  application(24, 'IPSEC', '4500', '4500'),
  application(25, 'VPN', '259, 1194, 1723', '259, 1194'),
  application(26, 'SSL', '443, 989, 990, 992', '443, 989, 990, 992'),
  application(
    27,
    'MESSENGER WINDOWS LIVE',
    '80, 443, 1025, 1503, 1863, 3389, 5061, 6891-6901, 7001, 30000-65535',
    '9, 1025, 1863, 5004, 6891-6901, 7001, 30000-65535',
  ),
  application(28, 'MESSENGER YAHOO', '5050'),
  application(29, 'SKYPE', '80, 443, 23399', '443, 23399'),
  application(30, 'WEB', '80, 8080', '80, 8080'),
];

function application(code: number, label: string, tcp: string, udp = ''): Protocol {
  return { code, label, ports: { tcp, udp } };
}

function find(label: string): Protocol | undefined {
  return PROTOCOLS.find((protocol) => protocol.label === label);
}

export function getProtocolList(): Option[] {
  return PROTOCOLS.map(({ code, label }) => ({ label, value: String(code) }));
}

export function getProtocolName(
  options: readonly Option<string | number>[],
  code: ObjectId,
): string | null {
  return options.find(({ value }) => String(value) === String(code))?.label ?? null;
}

/** The ports of a rule as its row shows them; the same on both sides for an application. */
export function showInfo(
  label: string | null,
  first: ObjectId,
  last: ObjectId,
  _side?: FilterDirection,
): string | undefined {
  if (label === null) return undefined;
  if (label === 'TCP' || label === 'UDP') return `${label}:${first}-${last}`;
  const ports = find(label)?.ports;
  return ports ? `TCP:${ports.tcp || 0},UDP:${ports.udp || 0}` : ' ';
}

/** An application's ports in the gateway's own notation: code|from|to|from|to|transport~ */
export function appValueFormatShowInfo(label: string): string {
  const { code, ports } = find(label) ?? {};
  if (!ports) return '';
  const entries = (text: string, transport: number) =>
    text.split(', ').map((range) => {
      const [first, last = first] = range.split('-');
      return range && `${code}|${first}|${last}|${first}|${last}|${transport}~`;
    });
  return [...entries(ports.tcp, TCP), ...entries(ports.udp, UDP)].join('');
}

/** Checks a new rule. A device from the list needs none; the DHCP pool plays no part. */
export function isValidAddIP(
  form: IpFilterForm,
  direction: FilterDirection,
  protocol: ObjectId,
  device: ObjectId,
  rows: readonly Pick<ListRow, 'name'>[],
  _poolEnd?: readonly string[],
  _poolStart?: readonly string[],
): Verdict {
  if (device !== 'defaultdevice') return true;

  const { localIP, remoteIP, subnet, maskIP } = form;
  const upstream = direction === 'WAN';
  if (getExistingIP(rows, upstream ? localIP : remoteIP)) return 'The rule has existed yet!';
  if (upstream) {
    if (!isValidMustTextBoxValue(localIP)) return 'Please input LOCAL IP!';
    if (!isAddress(localIP)) return 'Please input valid LOCAL IP!';
  }
  if (subnet && !isAddress(subnet)) return 'Please input valid subnet mask';
  if (!upstream && !isValidMustTextBoxValue(remoteIP)) return 'Please input Remote IP!';
  if (remoteIP && !isAddress(remoteIP)) return 'Please input valid Remote IP!';
  if (maskIP && !isAddress(maskIP)) return 'Please input valid net mask';

  const ports = [form.ssport, form.seport, form.dsport, form.deport];
  const needsPorts = Number(protocol) === TCP || Number(protocol) === UDP;
  // A port that was emptied counts as given.
  if (needsPorts && ports.includes(undefined)) return 'Please input right port: 0 - 65535!';
  return true;
}

function isAddress(text: string): boolean {
  return isValidRemoteIPValue(text) && isValidIP(text);
}
