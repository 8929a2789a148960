/**
 * Cameras sign their certificates themselves, which no browser accepts. The simulated one speaks
 * plain HTTP, at the address that the app calls.
 */
export function deskAddress(address: string): string {
  return address.replace(/^https:/i, 'http:');
}

export function basicHeader(username: string, password: string): string {
  const bytes = new TextEncoder().encode(`${username}:${password}`);
  return `Basic ${btoa(String.fromCharCode(...bytes))}`;
}

/** The simulated camera shows its pictures to the browser from then on. */
export async function signInToCamera(
  address: string,
  { username, password }: { username: string; password: string },
): Promise<boolean> {
  const request = new AbortController();
  try {
    const headers = { Authorization: basicHeader(username, password) };
    return (await fetch(deskAddress(address), { headers, signal: request.signal })).ok;
  } catch {
    return false;
  } finally {
    // The head of the answer tells; a stream never ends.
    request.abort();
  }
}
