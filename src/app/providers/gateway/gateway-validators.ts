import type { GatewayDevice, ListRow, StaticLease } from './gateway-records';

/** What a check gives that tells its reason: true, or the message to show. */
export type Verdict = true | string;

type Text = string | undefined;

// ---------- Addresses ----------

/** Blanks around the address and leading zeros pass. */
export function isValidIP(text: string): boolean {
  return /^\d{1,3}(\.\d{1,3}){3}$/.test(text.trim()) && octets(text).every((o) => Number(o) <= 255);
}

/** What a device can have: an address that ends in 0 is the network's own. */
export function isDeviceIP(text: string): boolean {
  return isValidIP(text) && Number(octets(text)[3]) !== 0;
}

/** 192.168.2.x is the gateway's own. */
export function isSpecialIP(text: string): boolean {
  const parts = octets(text);
  return parts.length === 4 && parts.slice(0, 3).join('.') === '192.168.2';
}

/** The address as an unsigned number; -11, below every address, without four parts. */
export function IPToInt(text: string): number {
  const parts = octets(text);
  if (parts.length !== 4) return -11;
  return parts.reduce((sum, part) => sum * 256 + Number.parseInt(part, 10), 0);
}

export function numToBinary(octet: string): string {
  return (Number.parseInt(octet, 10) + 256).toString(2).slice(1);
}

/** Ones followed by zeros. Whether it is an address at all says `isValidIP`. */
export function isValidMaskString(mask: string): boolean {
  return !octets(mask).slice(0, 4).map(numToBinary).join('').includes('01');
}

function octets(text: string): string[] {
  return text.trim().split('.');
}

// ---------- Static leases ----------

/** Whether a lease lies outside the pool. */
export function isCheckpool(
  start: string,
  end: string,
  leases: readonly StaticLease[] = [],
): boolean {
  return leases.some(({ Yiaddr }) => {
    if (!Yiaddr) return false;
    const address = IPToInt(Yiaddr);
    return address < IPToInt(start) || address > IPToInt(end);
  });
}

/** Letter case counts. */
export function isSameMac(mac: string, leases: readonly StaticLease[] = []): boolean {
  return leases.some(({ Chaddr }) => Chaddr && Chaddr === mac);
}

export function isSameIP(address: string, leases: readonly StaticLease[] = []): boolean {
  return leases.some(({ Yiaddr }) => Yiaddr && Yiaddr === address);
}

// ---------- MAC filter ----------

export function isValidMacAddress(text: string): boolean {
  return /^[\da-f]{2}([:-][\da-f]{2}){5}$/i.test(text.trim());
}

export function isValidMacFilter(mac: Text, rows: readonly ListRow[]): Verdict {
  if (!mac || !isValidMacAddress(mac)) return 'MAC Address is not valid';
  if (getExistingMAC(rows, mac)) return 'MAC address has been in filter list!';
  return true;
}

export function getExistingMAC(rows: readonly Pick<ListRow, 'name'>[], mac: string): boolean {
  return rows.some(({ name }) => name.toLowerCase() === mac.toLowerCase());
}

// ---------- Ports ----------

export function isValidPortNum(text: string): boolean {
  return /^\d{1,5}$/.test(text) && Number(text) <= 65535;
}

/** False only when both are numbers and the range runs backwards. */
export function isCustomValidPortNum(start: string, end: string): boolean {
  return !(Number.parseInt(start, 10) > Number.parseInt(end, 10));
}

// ---------- Domains ----------

export function isValidDomain(text: string): boolean {
  return /^[a-z][a-z\d._-]{0,61}[a-z\d]?$/i.test(text.trim());
}

export function isValidAddDomain(origin: Text, target: Text): Verdict {
  if (!origin || !isValidDomain(origin)) return 'Please input available origin domain!';
  if (!target?.trim()) return 'Please input available new domain';
  return true;
}

export function isValidAddDomainIp(domain: Text, address: Text): Verdict {
  if (!domain || !isValidDomain(domain)) return 'Please input available domain name!';
  if (!address || !isValidIP(address)) return 'Please input available ip';
  return true;
}

// ---------- URL filter ----------

type UrlRow = ListRow<{ URLAddress: string }>;

const MAX_URLS = 100;

const LETTER = '[a-z\\u00a1-\\uffff]';
const LETTER_OR_DIGIT = '[a-z\\d\\u00a1-\\uffff]';
const IP_HOST =
  '(?:[1-9]\\d?|1\\d\\d|2[01]\\d|22[0-3])' +
  '(?:\\.(?:1?\\d{1,2}|2[0-4]\\d|25[0-5])){2}' +
  '\\.(?:[1-9]\\d?|1\\d\\d|2[0-4]\\d|25[0-4])';
// Each label is read in one way only, so that long texts are refused at once.
const LABEL = `${LETTER_OR_DIGIT}(?:[-a-z\\d\\u00a1-\\uffff]*${LETTER_OR_DIGIT})?`;
const NAME_HOST = `(?:${LABEL}\\.)+${LETTER}{2,}.?`;

/** Scheme, user, host, port and the rest; everything but "//" and the host can be absent. */
const URL_FORM = new RegExp(
  `^(?:(?:https?|ftp):)?//(?:\\S+@)?(?:${IP_HOST}|${NAME_HOST})(?::\\d{2,5})?(?:[/?#]\\S*)?$`,
  'i',
);

export function isValidURLEntry(url: string, port: string, rows: readonly UrlRow[]): Verdict {
  const address = url.trim();
  if (/[#\\'+," ]/.test(address) || !/[a-z\d]/i.test(address) || !URL_FORM.test(address)) {
    return 'Please input valid URL address!';
  }
  if (!/^\d{1,5}$/.test(port.trim())) return 'The portNum is not correct!';
  if (Number(port) > 65535) return 'The port number is not correct!';
  if (rows.length >= MAX_URLS) return 'The number of url filter rules has been up to 100!';
  if (getExistingPort(rows, `${url}:${port}`)) return 'This url has been added!';
  return true;
}

/** The lighter check: neither the URL's form nor the number of rows counts. */
export function isValidAddURL(url: Text, port: Text, rows: readonly UrlRow[]): Verdict {
  const wanted = port ?? '80';
  if (!url) return 'URL is empty';
  if (!isValidPortNum(wanted)) return 'The port number is not correct!';
  if (getExistingPort(rows, `${url}:${wanted}`)) return 'This url has been added!';
  return true;
}

export function getExistingPort(rows: readonly UrlRow[], addressAndPort: string): boolean {
  return rows.some(({ items }) => items[0].URLAddress === addressAndPort);
}

// ---------- IP filter ----------

export function getExistingIP(rows: readonly Pick<ListRow, 'name'>[], address: Text): boolean {
  return rows.some(({ name }) => name === address);
}

export function getHostName(devices: readonly GatewayDevice[], address: string): Text {
  return devices.find(({ IPAddress }) => IPAddress === address)?.HostName;
}

export function isValidMustTextBoxValue(text: Text): text is string {
  return text !== undefined && text !== '';
}

/** Refuses only numbers outside an octet; the form of the address is `isValidIP`'s matter. */
export function isValidRemoteIPValue(text: string): boolean {
  return !text.split('.').some((part) => Number(part) < 0 || Number(part) > 255);
}

/** An optional field is never wrong for being filled or left empty. */
export function isValidTextBoxValue(_text: Text): boolean {
  return true;
}
