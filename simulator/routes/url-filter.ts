/*
 * Shows and changes the URL filter in the home's model, where the act field of the form picks the
 * change.
 */
import { addEntry, REFUSED, removeEntry, route, TAKEN } from '../route.ts';

export const urlFilterRoutes = [
  route('G', 'GET', 'urlfilter_status_app.cgi', ({ model }) => model.filters.url),
  route('G', 'POST', 'urlfilter_app.cgi', ({ model }, { form }) => {
    const filter = model.filters.url;
    switch (form.get('act')) {
      case 'Config': {
        const mode = form.get('url_exclude_mode');
        // One Config request changes one setting: with a valid mode present, url_config_enable is
        // not looked at.
        if (mode === 'Include' || mode === 'Exclude') filter.ExcludeMode = mode;
        else if (!form.has('url_config_enable')) return REFUSED;
        else filter.Enable = form.get('url_config_enable') === '1' ? 1 : 0;
        return TAKEN;
      }
      case 'Add': {
        const address = form.get('url_address');
        if (!address) return REFUSED;
        // A missing port_num becomes 0, as Number(null) does.
        const PortNumber = Number(form.get('port_num'));
        addEntry(filter.urlListObj, { UrlAddress: address, PortNumber });
        return TAKEN;
      }
      case 'Del':
        return removeEntry(filter.urlListObj, form.get('oid'));
      default:
        return REFUSED;
    }
  }),
];
