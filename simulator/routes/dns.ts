/*
 * Answers for the gateway's own name tables and for dynamic DNS, reading and writing the shared
 * model. The forms pick their action with `act`; an action or a form that does not fit gets
 * `REFUSED` and changes nothing. Both name tables leave the numbering and removal of entries to
 * `addEntry` and `removeEntry`.
 */
import { addEntry, Media, REFUSED, removeEntry, route, TAKEN } from '../route.ts';

export const dnsRoutes = [
  // The real gateway escapes apostrophes, which makes its answer no JSON.
  route('G', 'GET', 'dns_status_app.cgi', ({ model }) => {
    // A name such as o'hara goes out as o\'hara. The text is wrapped in `Media` because a plain
    // return value would be turned into JSON once more.
    const text = JSON.stringify(model.dns).replaceAll("'", "\\'");
    return new Media('application/json', Buffer.from(text));
  }),
  route('G', 'POST', 'd2d_app.cgi', ({ model }, { form }) => {
    const entries = model.dns.domain_to_domain;
    // Deleting comes before the check of the names, since it needs only the `oid`.
    if (form.get('act') === 'Del') return removeEntry(entries, form.get('oid'));
    const [SdomainName, DdomainName] = [form.get('origindomain'), form.get('newdomain')];
    if (form.get('act') !== 'Add' || !SdomainName || !DdomainName) return REFUSED;
    addEntry(entries, { SdomainName, DdomainName });
    return TAKEN;
  }),
  route('G', 'POST', 'd2a_app.cgi', ({ model }, { form }) => {
    const entries = model.dns.domain_to_ip;
    if (form.get('act') === 'Del') return removeEntry(entries, form.get('oid'));
    const [domainName, domainAddr] = [form.get('domainName'), form.get('domainAddr')];
    if (form.get('act') !== 'Add' || !domainName || !domainAddr) return REFUSED;
    addEntry(entries, { domainName, domainAddr });
    return TAKEN;
  }),

  // One record for each connection, in the same order.
  route('G', 'GET', 'ddns_status_app.cgi', ({ model }) => ({
    ddns: model.wan.map(
      ({ oid }) =>
        model.dynamicDns.find((record) => record.oid === oid) ?? {
          oid,
          Enable: 0,
          ProviderName: '',
          FullyQualifiedDomainName: '',
          UserName: '',
          Password: '',
        },
    ),
  })),
  route('G', 'POST', 'ddns_app.cgi', ({ model }, { form }) => {
    // The form names a connection by type and number: one with the type "ip" and the oid 2 is
    // "ip,2,1,2".
    const connection = model.wan.find(
      ({ type, oid }) => form.get('ifname') === `${type},${oid},1,${oid}`,
    );
    if (form.get('act') !== 'Config' || !connection) return REFUSED;
    const { oid } = connection;
    const field = (name: string) => form.get(name) ?? '';
    // The old record goes out as the new one comes in, so a connection has one at most. Its place
    // does not matter: the status route follows the order of `model.wan`.
    model.dynamicDns = [
      ...model.dynamicDns.filter((record) => record.oid !== oid),
      {
        oid,
        Enable: field('enable') === 'on' ? 1 : 0,
        ProviderName: field('provider'),
        FullyQualifiedDomainName: field('domain'),
        UserName: field('ddnsusername'),
        Password: field('ddnsuserpswd'),
      },
    ];
    return TAKEN;
  }),
];
