import { type Device, instanceOf } from '../../providers/devices/device';
import { basicAuthorization } from '../../providers/transport/basic-authorization';

const SCHEME = 'https://';

/** What the phone fetches a recording from. */
export interface RecordSource {
  address: string;
  headers?: Record<string, string>;
}

/**
 * Unless the remote server keeps the recordings, it tells a path on the camera right behind the
 * scheme. undefined while nobody knows the camera's address.
 */
export function attachDomain(
  url: string | undefined,
  camera: string | undefined,
): string | undefined {
  if (!url?.includes(SCHEME)) return url;
  return camera && url.replace(SCHEME, () => `${SCHEME}${camera}/`);
}

/** The camera's account goes to the camera alone, and never into an address. */
export function cameraSource(
  url: string,
  device: Device,
  camera: string | undefined,
): RecordSource | undefined {
  if (!url.startsWith(SCHEME)) return { address: url };
  const address = attachDomain(url, camera);
  const { username = '', password = '' } = instanceOf(device, 'Camera') ?? {};
  return address
    ? { address, headers: { Authorization: basicAuthorization(username, password) } }
    : undefined;
}

/** Signed addresses are escaped already, others can hold anything. */
export function escapeAddress(address: string): string {
  return encodeURI(address.replace(/\p{Cs}/gu, '\uFFFD')).replace(/%25(?=[\da-f]{2})/gi, '%');
}

/** The name comes from outside and must not lead out of the download directory. */
export function fileNameOf(fileName: string): string | undefined {
  const name = fileName.split(/[/\\]/).at(-1) ?? '';
  return ['', '.', '..'].includes(name) ? undefined : name;
}
