import { known, route } from '../route.ts';

const SUBSCRIPTION = { operatorID: 'operator', groupName: 'homes', gwid: 'gateway' };

export const cameraRoutes = [
  route('IR', 'GET', 'odm/smartdevices/:id/Storage', ({ model }, { params }) => {
    return known(model.devices, params['id']).capability['Storage'] ?? [];
  }),
  route('R', 'GET', 'odm/smartdevices/:id/RecordFiles', ({ model }, { params }) =>
    model.recordings.filter(({ endpointclientname }) => endpointclientname === params['id']),
  ),
  route('R', 'GET', 'odm/smartdevices/:id/RecordFiles/url', ({ model }, { query }) => ({
    url: model.recordings.find(({ fileID }) => fileID === query.get('fileID'))?.url,
  })),
  route('R', 'POST', 'odm/smartdevices/:id/RecordFiles/delete', ({ model }, { json }) => {
    const gone = String(json['fileID']).split(',');
    model.recordings = model.recordings.filter(({ fileID }) => !gone.includes(fileID));
    return {};
  }),

  route('R', 'GET', 'oum/users/self', () => [SUBSCRIPTION]),
  route('R', 'GET', 'oum/users/:operator/:group/:gateway', () => [{ recordMode: 'remote' }]),
];
