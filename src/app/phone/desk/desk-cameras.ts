import { basicAuthorization } from '../../providers/transport/basic-authorization';
import type { DownloadRequest } from '../phone';

interface Account {
  username: string;
  password: string;
}

/**
 * Cameras sign their certificates themselves, which no browser accepts. The simulated one speaks
 * plain HTTP, at the address that the app calls.
 */
export function deskAddress(address: string): string {
  return address.replace(/^https:/i, 'http:');
}

/** By host, also while the camera has not answered yet. */
const signIns = new Map<string, Promise<boolean>>();

/**
 * Pictures that the app asks of a camera come from where it can be reached. `srcset` leaves the
 * app's own address standing in `src`.
 */
export function showCameraPictures(): void {
  const loadAnew = (event: Event) => {
    const { target: picture } = event;
    if (!(picture instanceof HTMLImageElement) || picture.srcset) return;
    const signIn = signIns.get(hostOf(picture.src));
    if (!signIn || !picture.src.startsWith('https:')) return;
    event.stopImmediatePropagation();
    void signIn.then(() => (picture.srcset = deskAddress(picture.src)));
  };
  document.addEventListener('error', loadAnew, { capture: true });
}

/** The simulated camera shows its pictures to the browser from then on. */
export function signInToCamera(address: string, account: Account): Promise<boolean> {
  const signIn = askCamera(address, account);
  signIns.set(hostOf(address), signIn);
  return signIn;
}

function hostOf(address: string): string {
  return URL.canParse(address) ? new URL(address).hostname : '';
}

async function askCamera(address: string, { username, password }: Account): Promise<boolean> {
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
