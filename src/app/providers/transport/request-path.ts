/**
 * Identifiers come from outside and go into request paths. What would change the address is
 * escaped; ":" and "-" stay, since the IoT module compares them as they are. An identifier that no
 * path can carry gives undefined, and the transport then sends nothing.
 */
function segment(value: string | number | undefined | null): string | undefined {
  const text = String(value ?? '');
  if (text === '' || text === '.' || text === '..') return undefined;
  return text.replace(/[/\\?#%&\s\p{Cc}]/gu, encodeURIComponent);
}

/** What a query asks for. There "/" and ":" may stand as they are. */
export function queryValue(value: string): string {
  return value.replace(/[%&#+\s\p{Cc}]/gu, encodeURIComponent);
}

/** A path with identifiers in it: path`odm/smartdevices/${id}/Camera/0`. */
export function path(
  texts: TemplateStringsArray,
  ...identifiers: (string | number | undefined | null)[]
): string | undefined {
  let result = texts[0] ?? '';
  for (const [index, identifier] of identifiers.entries()) {
    const escaped = segment(identifier);
    if (escaped === undefined) return undefined;
    result += escaped + (texts[index + 1] ?? '');
  }
  return result;
}

/** Puts an identifier in the place of a placeholder such as "<replacewithendpoint>". */
export function fillPath(
  pattern: string | undefined,
  placeholder: string,
  identifier: string | number | undefined | null,
): string | undefined {
  const escaped = segment(identifier);
  return escaped === undefined ? undefined : pattern?.replace(placeholder, () => escaped);
}

/** Appends an identifier to a path that ends where it belongs. */
export function appendPath(
  base: string | undefined,
  identifier: string | number | undefined | null,
): string | undefined {
  const escaped = segment(identifier);
  return escaped === undefined || base === undefined ? undefined : base + escaped;
}
