import type { MacFilter, MacFilterEntry } from '../../../providers/gateway/gateway-records';
import type { FormRecord } from '../../../providers/gateway/rg.provider';

/** The first entry with this very address: letter case counts. */
export function macExists(list: readonly MacFilterEntry[], mac: string | undefined) {
  return list.find(({ MacAddress }) => MacAddress === mac) ?? null;
}

/** In allow mode the filter's list names the clients that may go online, not those that may not. */
export function isAllowMode({ ExcludeMode }: MacFilter): boolean {
  return typeof ExcludeMode === 'string' && ExcludeMode !== '' && ExcludeMode !== 'BLOCKED';
}

export function hasAccess(filter: MacFilter, mac: string | undefined): boolean {
  const listed = macExists(filter.mac_filter_list, mac) !== null;
  return isAllowMode(filter) ? listed || filter.Enable === 0 : !listed;
}

/** The form that gives or cuts a client's access; undefined when the list already says so. */
export function accessForm(
  filter: MacFilter,
  mac: string | undefined,
  access: boolean,
): FormRecord | undefined {
  const entry = macExists(filter.mac_filter_list, mac);
  const remove = entry ? { act: 'Del', oid: entry.oid } : undefined;
  if (isAllowMode(filter)) {
    if (!access) return remove;
    return entry ? undefined : { act: 'Add', mac_address: mac };
  }
  if (access) return remove;
  return { act: 'Config', Enable: 1, excludeMode: 'BLOCKED', mac_address: mac };
}
