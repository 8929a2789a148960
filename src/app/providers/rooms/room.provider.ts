import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { type JsonRecord, readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import type { Device } from '../devices/device';
import { DeviceNews } from '../devices/device-news';
import { HttpMethod, HttpProvider, type RawAnswer } from '../transport/http.provider';
import { path } from '../transport/request-path';
import { type Room, readRoom } from './room';

/** One device id, or a list of them. */
type Members = string | readonly string[] | undefined;

@Injectable({ providedIn: 'root' })
export class RoomProvider {
  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly news = inject(DeviceNews);

  getAll(): Observable<Room[]> {
    const read = this.http.execute({
      relativeUrl: this.apiCandy.getApiUrl('getAllRooms'),
      method: HttpMethod.GET,
    });
    return this.news.reading(read, (answer, since) => {
      const rooms = readRecords<JsonRecord>(answer).map(readRoom);
      rooms.flatMap((room) => room.collectionMembers).forEach(since);
      return rooms;
    });
  }

  /** The first room of exactly this name, or null. */
  getRoom(name: string): Observable<Room | null> {
    return this.getAll().pipe(map((rooms) => rooms.find((room) => room.name === name) ?? null));
  }

  createRoom(name: string, members?: Members): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: 'odm/collections/',
      method: HttpMethod.POST,
      body: roomBody(name, toList(members)),
    });
  }

  /** The members are the whole list of devices that the room is to hold. */
  updateRoom(roomId: string, name: string, members: readonly string[]): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: path`odm/collections/${roomId}`,
      method: HttpMethod.PUT,
      body: roomBody(name, members),
    });
  }

  /** Moves these devices into the room; its other members stay. */
  assignDeviceToRoom(room: Room, devices: Members): Observable<RawAnswer> {
    return this.updateRoom(room.endpointclientname, room.name, toList(devices));
  }

  /** The caller has moved the members elsewhere first. */
  deleteRoom(room: Room): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: path`odm/collections/${room.endpointclientname}`,
      method: HttpMethod.DELETE,
    });
  }

  getDeviceEndPointFromRoomColMembers(devices: readonly Device[]): string[] {
    return devices.map((device) => device.endpointclientname);
  }
}

function toList(members: Members): readonly string[] {
  if (typeof members === 'string') return members === '' ? [] : [members];
  return members ?? [];
}

function roomBody(name: string, collectionMembers: readonly string[]) {
  return { name, collectionType: 'ROOM', iconType: '', collectionMembers };
}
