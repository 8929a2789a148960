import type { Device } from './device';

export interface Room {
  endpointclientname: string;
  name: string;
  collectionType?: 'ROOM';
  iconType?: string;
  type?: string;
  collectionMembers: Device[];
}
