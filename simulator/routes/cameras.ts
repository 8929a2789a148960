import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { setTimeout } from 'node:timers/promises';

import { known, Media, Refusal, route, type Visit } from '../route.ts';
import type { SimulatedHome } from '../home.ts';

const SUBSCRIPTION = { operatorID: 'op', groupName: 'home', gwid: 'gw1' };
const PICTURES = ['walker', 'noon', 'postman', 'child', 'leaving', 'arriving', 'visitor', 'cat'];
const PICTURE_TIME = 1000;

export const cameraRoutes = [
  route('IR', 'GET', 'odm/smartdevices/:id/Storage', ({ model }, { params }) => {
    return known(model.devices, params['id']).capability['Storage'] ?? [];
  }),
  // The camera takes its new account over without a word on the live socket.
  route('IR', 'PUT', 'odm/smartdevices/:id/Camera/0', ({ model }, { params, json }) => {
    const { username, password } = json;
    const [camera] = known(model.devices, params['id']).capability['Camera'] ?? [];
    if (!camera || !username || !password) throw new Refusal(400);
    Object.assign(camera, { username, password });
    model.cameraIsOpen = false;
    return {};
  }),

  route('R', 'GET', 'odm/smartdevices/:id/RecordFiles', (home, { params }) =>
    home.model.recordings
      .filter(({ endpointclientname }) => endpointclientname === params['id'])
      .map((recording) => ({
        ...recording,
        url: addressOf(home, recording.url),
        thumbNailUrl: addressOf(home, recording.thumbNailUrl),
      })),
  ),
  // Also what the camera keeps can be had from here.
  route('R', 'GET', 'odm/smartdevices/:id/RecordFiles/url', ({ model, urls }, { query }) => {
    const recording = model.recordings.find(({ fileID }) => fileID === query.get('fileID'));
    return recording
      ? { url: `${urls.remote}recordings/${encodeURIComponent(recording.fileName)}` }
      : {};
  }),
  route('R', 'POST', 'odm/smartdevices/:id/RecordFiles/delete', ({ model }, { json }) => {
    const gone = String(json['fileID']).split(',');
    model.recordings = model.recordings.filter(({ fileID }) => !gone.includes(fileID));
    return {};
  }),

  route('R', 'GET', 'oum/users/self', () => [SUBSCRIPTION]),
  route('R', 'GET', 'oum/users/:operator/:group/:gateway', ({ model }) => [
    { recordMode: model.recordMode },
  ]),

  // Its addresses are signed: whoever has one needs no account.
  route('R', 'GET', 'recordings/:file', (_home, { params }) => file(params), { open: true }),

  camera('', () => ({})),
  camera('video/mjpg.cgi', () => {
    return new Media('multipart/x-mixed-replace; boundary=picture', Readable.from(livePictures()));
  }),
  camera(':folder/:file', ({ params }) => file(params)),
];

/** A page of the camera itself, which asks for the camera's own account. */
function camera(path: string, handler: (visit: Visit) => unknown) {
  const askAccount = ({ model }: SimulatedHome, { credentials }: Visit) => {
    const accounts = model.devices
      .flatMap(({ capability }) => capability['Camera'] ?? [])
      .map(({ username, password }) => [username, password].join(':'));
    if (credentials) model.cameraIsOpen = accounts.includes(credentials);
    if (!model.cameraIsOpen) throw new Refusal(401);
  };
  return route(
    'C',
    'GET',
    path,
    (home, visit) => {
      askAccount(home, visit);
      return handler(visit);
    },
    { open: true },
  );
}

/** Without a subscription the server tells a path on the camera, right behind the scheme. */
function addressOf({ model, urls }: SimulatedHome, place: string): string {
  if (place.includes('://')) return place;
  return (model.recordMode === 'remote' ? urls.remote : 'https://') + place;
}

/** Every recording is the same one; its picture is one of the live ones. */
async function file({ file: name = '' }: Visit['params']): Promise<Media> {
  if (!name.endsWith('.jpg')) return new Media('video/webm', await read('recording.webm'));
  const picture = PICTURES.find((one) => name === `${one}.jpg`) ?? 'noon';
  return new Media('image/jpeg', await read(`${picture}.jpg`));
}

async function* livePictures() {
  yield '--picture\r\n';
  for (let number = 0; ; number++) {
    const picture = await read(`${PICTURES[number % PICTURES.length]}.jpg`);
    yield `Content-Type: image/jpeg\r\nContent-Length: ${picture.length}\r\n\r\n`;
    yield picture;
    yield '\r\n--picture\r\n';
    // A browser shows a picture when the next one has begun: the first must not wait for it.
    if (number > 0) await setTimeout(PICTURE_TIME, undefined, { ref: false });
  }
}

function read(name: string): Promise<Buffer> {
  return readFile(join(import.meta.dirname, '../pictures', name));
}
