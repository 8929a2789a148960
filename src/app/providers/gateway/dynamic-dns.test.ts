import { toDynamicDns } from './dynamic-dns';
import { readWanConnections } from './gateway-records';
import { GatewaySwitch } from './gateway-switch';

const SERVICES = [{ label: 'a.example', value: 'default@a.example' }];
const record = (UserName: string, oid = 2) => ({ oid, UserName, Enable: '1', ProviderName: '' });

it('pairs records and connections by their places, whatever stands between', () => {
  const wan_list = [null, { oid: 1, Name: 7 }, { oid: 2, Name: 'x_INTERNET', type: 'PPP' }];
  const connections = readWanConnections({ wan_list });
  const read = (...records: object[]) => toDynamicDns(SERVICES, '2', records as never, connections);

  expect(read({}, record('other'), record('ann'), record('beyond'))).toEqual({
    WanName: 'x_INTERNET',
    isEnabled: new GatewaySwitch('1'),
    ISPName: 'default@a.example',
    DomainName: '',
    UserName: 'ann',
    Password: '',
    ifname: 'PPP,2,1,2',
  });
  expect(read(record('ann'), record('ann'))).toMatchObject({
    WanName: '',
    UserName: '',
    ifname: '',
  });
});
