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

/** undefined for a camera that has not told its stream or its address. */
export function liveStream(device: Device, remoteMode: boolean): StreamDescriptor | undefined {
  const camera = instanceOf(device, 'Camera');
  const [scheme, rest] = (instanceOf(device, 'Media')?.url ?? '').split('://');
  const address = remoteMode ? camera?.nwAddress : camera?.ipAddress;
  if (!scheme || rest === undefined || !address) return undefined;

  const { username = '', password = '' } = camera ?? {};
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
