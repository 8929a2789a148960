import type { Device } from '../devices/device';

export interface Room {
  endpointclientname: string;
  name: string;
  collectionType?: 'ROOM';
  iconType?: string;
  type?: string;
  collectionMembers: Device[];
}

/** The room that holds a device. */
export function roomOf(device: Device, rooms: readonly Room[]): Room | undefined {
  return rooms.find(
    (room) => String(room.endpointclientname) === String(device.isCollectionMember),
  );
}

/** Notes on a device's record where it stands, for the screens that show it. */
export function noteRoom(device: Device, room: Room | undefined): void {
  device.deviceRoomObj = room;
  device.deviceRoomName = room?.name ?? 'Room not assigned';
}
