import { power, reading } from './optical-readings';

it.each([
  [12, 'uA', '12.00uA'],
  ['3.3', 'V', '3.30V'],
  [36.125, '°C', '36.13°C'],
  [-36.125, '°C', '-36.13°C'],
  [0, 'uA', ''],
  ['', 'V', ''],
  [null, 'V', ''],
  ['warm', '°C', ''],
])('writes %j in %s as "%s"', (value, unit, text) => {
  expect(reading(value, unit)).toBe(text);
});

it.each([
  [10_000, '0.00 dBm'],
  [20_000, '3.01 dBm'],
  [2000, '-6.99 dBm'],
  [500, '-13.02 dBm'],
  [1, '-40.00 dBm'],
  ['1585', '-8.00 dBm'],
  [1585.9, '-8.00 dBm'],
  [0, ''],
  [-500, ''],
  ['', ''],
  [undefined, ''],
])('writes a power of %j as "%s"', (value, text) => {
  expect(power(value)).toBe(text);
});
