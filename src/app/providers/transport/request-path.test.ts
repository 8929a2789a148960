import { appendPath, fillPath, path } from './request-path';

it.each([
  ['00:1a-7', 'odm/smartdevices/00:1a-7/Camera/0'],
  ['a/../b?c#d%', 'odm/smartdevices/a%2F..%2Fb%3Fc%23d%25/Camera/0'],
  ['$& x', 'odm/smartdevices/$%26%20x/Camera/0'],
  [7, 'odm/smartdevices/7/Camera/0'],
  ['', undefined],
  ['..', undefined],
  [undefined, undefined],
])('puts the identifier %o into a path without changing its way', (id, expected) => {
  expect(path`odm/smartdevices/${id}/Camera/0`).toBe(expected);
  expect(fillPath('odm/smartdevices/<id>/Camera/0', '<id>', id)).toBe(expected);
  expect(appendPath('odm/smartdevices/', id)).toBe(expected?.replace('/Camera/0', ''));
});
