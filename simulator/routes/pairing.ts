import { device } from '../devices.ts';
import type { SimulatedHome } from '../home.ts';
import { newId, route } from '../route.ts';

export const pairingRoutes = [
  // The phone asks for this over the home network even while it is signed in from outside.
  route(
    'I',
    'POST',
    'odm/smartcontroller/:mode',
    (home, { params }) => {
      const { mode = '' } = params;
      home.model.controllerMode = mode;
      home.later(home.model.pairingDelay, () => {
        if (home.model.controllerMode !== mode) return;
        if (mode.endsWith('inclusion')) join(home, mode);
        if (mode.endsWith('exclusion')) leave(home);
      });
      return {};
    },
    { open: true },
  ),
];

/** Somebody presses the button of a new device. */
function join(home: SimulatedHome, mode: string): void {
  home.addDevice(
    mode.startsWith('zigbee')
      ? device('lightbulb', newId('zb'), 'Light Bulb')
      : device('plug', newId('zw'), 'Smart Plug'),
  );
}

/** The Z-Wave device that came last is the one whose button is pressed. */
function leave(home: SimulatedHome): void {
  const { devices } = home.model;
  const last = devices
    .filter(({ networkType, deviceType }) => networkType === 'zwave' && deviceType !== 'Controller')
    .at(-1);
  if (!last) return;
  devices.splice(devices.indexOf(last), 1);
  const { deviceType, endpointclientname, name } = last;
  home.send({ eventType: 'DEVICE_REMOVED', deviceType, endpointclientname, name });
}
