/*
 * Shows the gateway's MAC filter and takes its form; "Config" can change the settings and add an
 * address in one go.
 */
import { addEntry, REFUSED, removeEntry, route, TAKEN } from '../route.ts';

export const macFilterRoutes = [
  route('G', 'GET', 'macfilter_status_app.cgi', ({ model }) => model.filters.mac),
  route('G', 'POST', 'macfilter_app.cgi', ({ model }, { form }) => {
    const filter = model.filters.mac;
    const address = form.get('mac_address');
    const entries = filter.mac_filter_list;
    const add = () => {
      // A missing or already listed address is skipped, and the form still counts as taken. The
      // comparison is exact, so upper and lower case differ.
      if (!address || entries.some(({ MacAddress }) => MacAddress === address)) return;
      addEntry(entries, { MacAddress: address });
    };

    switch (form.get('act')) {
      case 'Config': {
        const mode = form.get('excludeMode');
        // Without the field the switch keeps its state.
        if (form.has('Enable')) filter.Enable = form.get('Enable') === '1' ? 1 : 0;
        if (mode === 'BLOCKED' || mode === 'FORWARD') filter.ExcludeMode = mode;
        add();
        return TAKEN;
      }
      case 'Add':
        add();
        return TAKEN;
      case 'Del':
        return removeEntry(entries, form.get('oid'));
      default:
        return REFUSED;
    }
  }),
];
