export interface PortForwardApplication {
  label: string;
  /** The entry's position in the list; the gateway stores this number with a rule. */
  value: number;
  /** Port rules joined by "~": protocol, external start and end, internal start and end port. */
  natValue: string;
}

const APPLICATIONS: readonly (readonly [label: string, ...ports: string[]])[] = [
  ['FTP server', 'TCP 20-21'],
  ['SSH server', 'TCP 22'],
  ['Telnet server', 'TCP 23'],
  ['Mail server (SMTP)', 'TCP 25'],
  ['DNS server', 'TCP 53', 'UDP 53'],
  ['Web server (HTTP)', 'TCP 80'],
  ['Mail server (POP3)', 'TCP 110'],
  ['Mail server (IMAP)', 'TCP 143'],
  ['Secure web server (HTTPS)', 'TCP 443'],
  ['IPsec VPN', 'UDP 500', 'UDP 4500'],
  ['L2TP VPN', 'UDP 1701'],
  ['PPTP VPN', 'TCP 1723'],
  ['Remote desktop', 'TCP 3389'],
  ['Voice over IP (SIP)', 'TCP 5060-5061', 'UDP 5060-5061'],
  ['VNC server', 'TCP 5900'],
];

function portRule(text: string): string {
  const [protocol, range = ''] = text.split(' ');
  const [first, last = first] = range.split('-');
  return [protocol, first, last, first, last].join('|');
}

export const PORT_FORWARD_APPLICATIONS: readonly PortForwardApplication[] = [
  { label: 'Custom', value: 0, natValue: '0' },
  ...APPLICATIONS.map(([label, ...ports], index) => ({
    label,
    value: index + 1,
    natValue: ports.map(portRule).join('~'),
  })),
];
