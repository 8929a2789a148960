import { GatewaySwitch } from './gateway-switch';

it.each([
  [1, 'on'],
  ['1', 'on'],
  [true, 'on'],
  [0, 'off'],
  ['0', 'off'],
  [false, 'off'],
  [undefined, 'on'],
])('goes back as the gateway gave it, until it is moved: %o', (read, word) => {
  const setting = new GatewaySwitch(read, true);
  expect([setting.checked, setting.word, setting.value()]).toEqual([true, word, read]);
  setting.checked = false;
  expect([setting.checked, setting.word, setting.value()]).toEqual([false, 'off', 0]);
});
