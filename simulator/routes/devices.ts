/*
 * Serves the list of devices and single devices, and changes them in the shared model. A device's
 * own members are changed here, while a request to one instance of a capability is handed to the
 * home's `command`. The counts are worked out from the model on each request, so they follow every
 * deletion.
 */
import { known, route } from '../route.ts';

const CHANGEABLE = ['name', 'isFavourite', 'eventSeverity'] as const;

export const deviceRoutes = [
  route('IR', 'GET', 'odm/smartdevices', ({ model }, { query }) =>
    query.get('isCollectionMember') === 'no'
      ? model.devices.filter((device) => device.isCollectionMember === 'No')
      : model.devices,
  ),
  // Where the app's development environment looks.
  route('IR', 'GET', 'assets/mockdata/devices.json', ({ model }) => model.devices),
  route('IR', 'GET', 'odm/smartdevices/:id', ({ model }, { params }) =>
    known(model.devices, params['id']),
  ),
  ...(['POST', 'PUT'] as const).map((method) =>
    route('IR', method, 'odm/smartdevices/:id', ({ model }, { params, json }) => {
      const device = known(model.devices, params['id']);
      // A member is taken only if its type equals that of the stored one: a number sent for a name
      // that is a string is passed over, without a refusal.
      const changes = CHANGEABLE.filter((member) => typeof json[member] === typeof device[member]);
      Object.assign(device, Object.fromEntries(changes.map((member) => [member, json[member]])));
      return {};
    }),
  ),
  route('IR', 'DELETE', 'odm/smartdevices/:id', ({ model }, { params }) => {
    // An unknown device throws in `known`, before `splice` could get -1 and remove the last one.
    model.devices.splice(model.devices.indexOf(known(model.devices, params['id'])), 1);
    return {};
  }),
  ...(['POST', 'PUT'] as const).map((method) =>
    route('IR', method, 'odm/smartdevices/:id/:capability/:instance', (home, { params, json }) => {
      const { id = '', capability = '', instance } = params;
      // Parts of the path are strings, so instance "0" becomes the number 0.
      home.command(id, capability, Number(instance), json);
      return {};
    }),
  ),
  route('IR', 'GET', 'odm/stats', ({ model }) => ({
    totalDevices: model.devices.filter(({ deviceType }) => !['', 'Controller'].includes(deviceType))
      .length,
    totalRooms: model.rooms.length,
    totalScenes: model.scenes.length,
  })),
  route('IR', 'GET', 'odm/gw/status', () => ({ status: 'online' })),
];
