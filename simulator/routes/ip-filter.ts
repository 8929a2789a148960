/*
 * Shows the gateway's IP filter and takes its form, which switches the filter, adds a rule or
 * deletes one. `readRule` turns the form's fields into a stored rule, and `addEntry` then gives it
 * its number.
 */
import type { IpFilterRule } from '../model.ts';
import { addEntry, REFUSED, removeEntry, route, TAKEN } from '../route.ts';

function readRule(form: URLSearchParams): Omit<IpFilterRule, 'oid'> {
  const field = (name: string) => form.get(name) ?? '';
  const remote = [field('destination_ip_address'), field('Dest_NetMask')] as const;
  // With the mode "WAN" the form's source and destination are stored as they are. With any other
  // mode the form's destination becomes the rule's source, and the rule's destination stays empty.
  const isUpstream = field('ip_filter_mode') === 'WAN';
  const [source, destination] = isUpstream
    ? [[field('source_ip_address'), field('Source_NetMask')] as const, remote]
    : [remote, ['', ''] as const];
  return {
    ClassInterface: field('ip_filter_mode'),
    SourceIPAddress: source[0],
    SourceNetMask: source[1],
    DestinationIPAddress: destination[0],
    DestinationNetMask: destination[1],
    AppName: field('protocol'),
    SourcePortStart: field('source_portnum'),
    SourcePortEnd: field('source_eportnum'),
    DestinationPortStart: field('destination_portnum'),
    DestinationPortEnd: field('destination_eportnum'),
  };
}

export const ipFilterRoutes = [
  route('G', 'GET', 'ipfilter_status_app.cgi', ({ model }) => model.filters.ip),
  route('G', 'POST', 'ipfilter_app.cgi', ({ model }, { form }) => {
    const filter = model.filters.ip;
    switch (form.get('act')) {
      case 'Config':
        filter.Enable = form.get('Enable') === '1' ? 1 : 0;
        return TAKEN;
      case 'Add': {
        const rule = readRule(form);
        // So outside the mode "WAN" it is `destination_ip_address` that must be filled in.
        if (!rule.SourceIPAddress) return REFUSED;
        // Adding sets the switch as well, from another field than "Config": a form without it
        // turns the filter off.
        filter.Enable = form.get('ip_filter_enable') === 'on' ? 1 : 0;
        addEntry(filter.ip_black_filter_list, rule);
        return TAKEN;
      }
      case 'Del':
        return removeEntry(filter.ip_black_filter_list, form.get('oid'));
      default:
        return REFUSED;
    }
  }),
];
