import { Constants } from '../../../providers/constants';
import {
  type PortMapping,
  getAppName,
  hasPortConflict,
  readPortMappings,
  ruleCount,
  ruleExists,
  toRows,
} from './port-forwarding';

const DNS = 4;
const HTTP = 5;

const rule = (X_QEL_COM_AppName: string, port = 8080): PortMapping => ({
  oid: 2,
  X_QEL_COM_AppName,
  InternalClient: '192.168.1.20',
  PortMappingDescription: 'on',
  ExternalPort: port,
  X_QEL_COM_ExternalPortEnd: port + 10,
  InternalPort: '80',
  X_QEL_COM_InternalPortEnd: '81',
  PortMappingProtocol: 'TCP',
});

it('names the applications by their place in the list', () => {
  expect(Constants.PORTFORWARDLISTCONSTANT[DNS]).toEqual({
    label: 'DNS',
    value: DNS,
    natValue: '4|53|53|53|53|1~4|53|53|53|53|2~',
  });
  const names = ['', '4', '0', '04', '99', '5 GHz', 'Backup'];
  expect(names.map(getAppName)).toEqual(['Custom', 'DNS', '0', '04', '99', '5 GHz', 'Backup']);
});

it('shows the rules of every connection, known or not', () => {
  const rows = toRows(
    [
      { oid: 1, portmaps: [rule('')] },
      { oid: 9, portmaps: [{ ...rule('5'), PortMappingDescription: '' }] },
    ],
    [{ oid: 1, Name: '1_INTERNET', type: 'IP' }],
    [
      { oid: 3, HostName: '', IPAddress: '192.168.1.20' },
      { oid: 2, HostName: 'tablet', Active: 0, IPAddress: '192.168.1.20' },
    ],
  );
  expect(rows).toMatchObject([
    {
      name: 'Custom',
      id: '1,1,2',
      wanType: 'IP',
      wanPort: '8080~8090',
      deviceName: 'tablet',
      status: 'ACTIVE',
    },
    { name: 'HTTP', id: '9,1,2', wanType: '', wanConnection: '', status: 'DEACTIVE' },
  ]);
});

it('reads a connection that comes without rules', () => {
  const answer = { port_mappings: [{ oid: 1 }, { oid: 2, portmaps: [rule('')] }] };
  expect(readPortMappings(answer).map(({ portmaps }) => portmaps.length)).toEqual([0, 1]);
});

it.each([
  [0, [''], true],
  [0, ['5', 'Backup'], false],
  [HTTP, ['5'], true],
  [HTTP, ['HTTP'], true],
  [HTTP, ['', '15', 'HTTPS'], false],
])('whether application %s is there among %j: %s', (application, names, exists) => {
  const rules = names.map((name) => rule(name));
  expect(ruleExists(rules, application)).toBe(exists);
});

it('counts each port of an application', () => {
  const groups = [1, 2].map((oid) => ({ oid, portmaps: [rule(''), rule('5')] }));
  expect([0, HTTP, DNS].map((application) => ruleCount(groups, application))).toEqual([5, 5, 6]);
});

it.each([
  [HTTP, rule('', 1000), true],
  [DNS, rule('', 53), true],
  [DNS, rule('', 43), true],
  [DNS, rule('', 50), false],
  [0, rule(''), false],
])('whether application %s clashes with a rule', (application, stored, clashes) => {
  expect(hasPortConflict([stored], application)).toBe(clashes);
});
