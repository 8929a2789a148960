/**
 * An editor's changes to a stored list: data with an identifier changes an entry, data without one
 * adds it, an identifier alone takes it out. Another phone can have changed the list since the
 * editor found it as `before`; this makes it end as the editor shows it all the same.
 */
export function overtake<Entry extends object>(
  changes: readonly Partial<Entry>[],
  id: keyof Entry,
  before: readonly Entry[],
  now: readonly Entry[],
): Partial<Entry>[] {
  const idsOf = (list: readonly Partial<Entry>[]) => new Set(list.map((entry) => entry[id]));
  const isRemoval = (change: Partial<Entry>) => Object.keys(change).length === 1;
  const found = idsOf(before);
  const stored = idsOf(now);
  const kept = idsOf(changes.filter((change) => !isRemoval(change)));
  const theirs = now.filter((entry) => !found.has(entry[id]));
  return [
    ...changes.map((change) =>
      isRemoval(change) || stored.has(change[id]) ? change : { ...change, [id]: undefined },
    ),
    ...theirs.map((entry) => ({ [id]: entry[id] }) as Partial<Entry>),
  ].filter((change) => !isRemoval(change) || (stored.has(change[id]) && !kept.has(change[id])));
}
