import { type Device, instanceOf } from '../device';
import { type DeviceKind, deviceIcon } from './device-kind';

/** Where a camera's live video is, and the account that opens it. */
export interface StreamDescriptor {
  streamingUrl: string;
  /** The window's target, which answers the camera's question for the account. */
  windowUnamePwd: string;
  username: string;
  password: string;
}

/** Schemes that run or read something on the phone instead of asking the camera. */
const UNSAFE_SCHEMES = /^(javascript|data|vbscript|file)$/i;

/**
 * Where the phone reaches the camera, port included; undefined for an address that would lead the
 * account to another host.
 */
export function cameraAddress(device: Device, remoteMode: boolean): string | undefined {
  const camera = instanceOf(device, 'Camera');
  const address = remoteMode ? camera?.nwAddress : camera?.ipAddress;
  return address && /^[^\s\p{Cc}/\\?#@]+$/u.test(address) ? address : undefined;
}

/** The camera's hosts, without port: the phone accepts certificates of their own. */
export function cameraHosts(device: Device): string[] {
  return [false, true].flatMap((remoteMode) => {
    return cameraAddress(device, remoteMode)?.replace(/:\d+$/, '') ?? [];
  });
}

/** undefined for a camera that has not told its stream or its address. */
export function liveStream(device: Device, remoteMode: boolean): StreamDescriptor | undefined {
  const [scheme, rest] = (instanceOf(device, 'Media')?.url ?? '').split('://');
  const address = cameraAddress(device, remoteMode);
  if (!scheme || UNSAFE_SCHEMES.test(scheme) || rest === undefined || !address) return undefined;

  const { username = '', password = '' } = instanceOf(device, 'Camera') ?? {};
  return {
    streamingUrl: `${scheme}://${address}/${rest}`,
    windowUnamePwd: `_self|${username}|${password}`,
    username,
    password,
  };
}

const camera: DeviceKind = {
  icon: deviceIcon('camera', 'ios-camera-outline', 'Wifi Camera', 'wificamera'),
};

export const CAMERAS = { camera };
