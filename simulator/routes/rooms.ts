/*
 * Lists, creates, changes and deletes rooms. A room does not hold its devices: each device names
 * its room in isCollectionMember, which moveIn writes and members searches. Both the list and the
 * check before a deletion are therefore worked out from the devices at the time of the request.
 */
import type { HomeModel, Room } from '../model.ts';
import { type Handler, known, newId, Refusal, route } from '../route.ts';

const listRooms: Handler = ({ model }) =>
  model.rooms.map((room) => ({
    ...room,
    collectionType: 'ROOM',
    iconType: '',
    type: 'COLLECTION',
    collectionMembers: members(model, room),
  }));

export const roomRoutes = [
  route('IR', 'GET', 'odm/collections', listRooms),
  // Where the app's development environment looks.
  route('IR', 'GET', 'assets/mockdata/rooms.json', listRooms),
  route('IR', 'POST', 'odm/collections', ({ model }, { json }) => {
    if (model.rooms.length >= model.limits.rooms) throw new Refusal(400, { errorCode: 10003 });
    // The name is checked before the push, so a refused name leaves no room behind.
    const room = { endpointclientname: newId('room'), name: roomName(json) };
    model.rooms.push(room);
    moveIn(model, room, json);
    return {};
  }),
  // Moves the listed devices in and leaves the others where they are.
  route('IR', 'PUT', 'odm/collections/:id', ({ model }, { params, json }) => {
    const room = known(model.rooms, params['id']);
    room.name = roomName(json);
    moveIn(model, room, json);
    return {};
  }),
  route('IR', 'DELETE', 'odm/collections/:id', ({ model }, { params }) => {
    const room = known(model.rooms, params['id']);
    // Deleting only empty rooms keeps devices from naming a room that is gone.
    if (members(model, room).length > 0) throw new Refusal(400, { errorString: 'Room not empty' });
    model.rooms.splice(model.rooms.indexOf(room), 1);
    return {};
  }),
];

function members(model: HomeModel, room: Room) {
  return model.devices.filter((device) => device.isCollectionMember === room.endpointclientname);
}

function roomName({ name }: Record<string, unknown>): string {
  if (typeof name !== 'string' || name === '') throw new Refusal(400, { errorString: 'No name' });
  return name;
}

function moveIn(model: HomeModel, room: Room, { collectionMembers }: Record<string, unknown>) {
  // A body without an array of members moves nothing, so a PUT can simply rename.
  const ids = Array.isArray(collectionMembers) ? collectionMembers : [];
  // All ids are looked up before the first device changes; a lookup that throws moves none of
  // them.
  for (const device of ids.map((id) => known(model.devices, id))) {
    device.isCollectionMember = room.endpointclientname;
  }
}
