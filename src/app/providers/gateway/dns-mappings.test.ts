import { DOMAIN_TO_DOMAIN, DOMAIN_TO_IP, isMapped, readDnsStatus } from './dns-mappings';

it('reads what is no JSON for its escaped apostrophes, and nothing else', () => {
  const text = String.raw`{"domain_to_domain":[{"oid":1,"SdomainName":"nas","DdomainName":"ann\'s"}]}`;
  expect(readDnsStatus(text)).toEqual({
    domain_to_domain: [{ oid: 1, name: 'nas', target: "ann's" }],
    domain_to_ip: [],
  });
  for (const odd of ['', '<html>', '[]', '{"domain_to_ip":1}']) {
    expect(() => readDnsStatus(odd)).toThrow();
  }
});

it.each([
  [DOMAIN_TO_DOMAIN, ' nas.home', 'other', true],
  [DOMAIN_TO_DOMAIN, 'NAS.home', '1.1.1.1', false],
  [DOMAIN_TO_IP, 'nas.home', '1.1.1.1 ', true],
  [DOMAIN_TO_IP, 'nas.home', '1.1.1.2', false],
])('$title: whether %s to %s is there already: %s', (list, name, target, isThere) => {
  const stored = [{ oid: 1, name: 'nas.home ', target: '1.1.1.1' }];
  expect(isMapped(list, { name, target }, stored)).toBe(isThere);
  expect(isMapped(list, { name, target })).toBe(false);
});
