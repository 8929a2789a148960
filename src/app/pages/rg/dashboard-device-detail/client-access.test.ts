import type { MacFilter } from '../../../providers/gateway/gateway-records';
import { accessForm, hasAccess } from './client-access';

const MAC = 'AA:BB:CC:00:00:02';
const add = { act: 'Add', mac_address: MAC };
const block = { act: 'Config', Enable: 1, excludeMode: 'BLOCKED', mac_address: MAC };
const remove = { act: 'Del', oid: 7 };

it.each([
  ['BLOCKED', 1, MAC, false, remove, block],
  ['BLOCKED', 0, MAC, false, remove, block],
  ['BLOCKED', 1, MAC.toLowerCase(), true, undefined, block],
  [undefined, 1, MAC, false, remove, block],
  ['FORWARD', 1, MAC, true, undefined, remove],
  ['FORWARD', 1, 'another', false, add, undefined],
  ['FORWARD', 0, 'another', true, add, undefined],
])('mode %s, filter %s, list with %s', (ExcludeMode, Enable, listed, access, giving, cutting) => {
  const filter: MacFilter = {
    Enable,
    ExcludeMode,
    mac_filter_list: [
      { oid: 7, MacAddress: listed },
      { oid: 8, MacAddress: listed },
    ],
  };
  expect(hasAccess(filter, MAC)).toBe(access);
  expect(accessForm(filter, MAC, true)).toEqual(giving);
  expect(accessForm(filter, MAC, false)).toEqual(cutting);
});
