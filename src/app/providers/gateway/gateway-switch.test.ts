import { GatewaySwitch } from './gateway-switch';

it.each([
  [1, true],
  ['1', true],
  [true, true],
  [0, false],
  ['0', false],
  [false, false],
  [undefined, false],
])('shows %o as what it means, and gives it back as it came until it is moved', (read, on) => {
  const setting = new GatewaySwitch(read);
  const word = on ? 'on' : 'off';
  expect([setting.checked, setting.word, setting.value()]).toEqual([on, word, read]);
  setting.checked = !on;
  expect([setting.checked, setting.value()]).toEqual([!on, on ? 0 : 1]);
});
