import { basicAuthorization } from '../../providers/transport/basic-authorization';
import type { DownloadRequest } from '../phone';

/**
 * Cameras sign their certificates themselves, which no browser accepts. The simulated one speaks
 * plain HTTP, at the address that the app calls.
 */
export function deskAddress(address: string): string {
  return address.replace(/^https:/i, 'http:');
}

/** The simulated camera shows its pictures to the browser from then on. */
export async function signInToCamera(
  address: string,
  { username, password }: { username: string; password: string },
): Promise<boolean> {
  const request = new AbortController();
  try {
    const headers = { Authorization: basicAuthorization(username, password) };
    return (await fetch(deskAddress(address), { headers, signal: request.signal })).ok;
  } catch {
    return false;
  } finally {
    // The head of the answer tells; a stream never ends.
    request.abort();
  }
}

/** Keeps the file in the page's memory. */
export async function downloadAtDesk({
  address,
  headers,
  selfSigned = [],
}: DownloadRequest): Promise<string> {
  const isCamera = selfSigned.includes(new URL(address).hostname);
  const answer = await fetch(isCamera ? deskAddress(address) : address, { headers });
  if (!answer.ok) throw new Error('Download failed');
  return URL.createObjectURL(await answer.blob());
}
