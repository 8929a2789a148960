export interface PortForwardApplication {
  label: string;
  /** The entry's position in the list; the gateway stores this number with a rule. */
  value: number;
  /** Port entries, each ending in "~": value|external start|end|internal start|end|transport. */
  natValue: string;
}

const TCP = 1;
const UDP = 2;

/** A real gateway names stored rules by these numbers: their order must match its firmware. */
const APPLICATIONS: readonly (readonly [label: string, port: number, ...transports: number[]])[] = [
  ['FTP', 21, TCP],
  ['SSH', 22, TCP],
  ['SMTP', 25, TCP],
  ['DNS', 53, TCP, UDP],
  ['HTTP', 80, TCP],
  ['POP3', 110, TCP],
  ['IMAP', 143, TCP],
  ['HTTPS', 443, TCP],
  ['RTSP', 554, TCP, UDP],
  ['SIP', 5060, TCP, UDP],
  ['Remote Desktop', 3389, TCP],
];

export const PORT_FORWARD_APPLICATIONS: readonly PortForwardApplication[] = [
  { label: 'Custom', value: 0, natValue: '0' },
  ...APPLICATIONS.map(([label, port, ...transports], index) => {
    const value = index + 1;
    const entry = (transport: number) => [value, port, port, port, port, transport].join('|');
    return { label, value, natValue: transports.map((each) => `${entry(each)}~`).join('') };
  }),
];
