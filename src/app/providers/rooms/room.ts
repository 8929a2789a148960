import type { Device } from '../devices/device';
import { readDevices } from '../devices/device-record';
import { type JsonRecord, readText } from '../transport/answer';

export interface Room {
  endpointclientname: string;
  name: string;
  collectionType?: 'ROOM';
  iconType?: string;
  type?: string;
  collectionMembers: Device[];
}

/** A room as the IoT module tells it, with what every room has. */
export function readRoom(record: JsonRecord): Room {
  return {
    ...record,
    endpointclientname: readText(record['endpointclientname']) ?? '',
    name: readText(record['name']) ?? '',
    collectionMembers: readDevices(record['collectionMembers']),
  };
}

/** The room that holds a device. */
export function roomOf(device: Device, rooms: readonly Room[]): Room | undefined {
  return rooms.find((room) => room.endpointclientname === device.isCollectionMember);
}

/** The same by the members that came with the rooms, for a device that was read before them. */
export function roomWith(device: Device, rooms: readonly Room[]): Room | undefined {
  const isThis = ({ endpointclientname: id }: Device) => id === device.endpointclientname;
  return rooms.find(({ collectionMembers }) => collectionMembers.some(isThis));
}

/** A room as it was read anew, if it still exists. */
export function sameRoom({ endpointclientname }: Room, rooms: readonly Room[]): Room | undefined {
  return rooms.find((room) => room.endpointclientname === endpointclientname);
}

/** What a screen says of the place of a device. */
export function placeName(room: Room | undefined, nowhere = 'Room not assigned'): string {
  return room?.name ?? nowhere;
}

/** Notes on a device's record where it stands, for the screens that show it. */
export function noteRoom(device: Device, room: Room | undefined, nowhere?: string): void {
  device.deviceRoomObj = room;
  device.deviceRoomName = placeName(room, nowhere);
}
