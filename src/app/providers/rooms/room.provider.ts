import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, defer, map, switchMap, tap } from 'rxjs';

import { type JsonRecord, readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { ChangeQueue } from '../change-queue.provider';
import type { Device } from '../devices/device';
import { DeviceNews } from '../devices/device-news';
import {
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  type RequestRecord,
} from '../transport/http.provider';
import { path } from '../transport/request-path';
import { type Room, readRoom } from './room';

/** One device id, or a list of them. */
type Members = string | readonly string[] | undefined;

type Write = HttpMethod.POST | HttpMethod.PUT | HttpMethod.DELETE;

@Injectable({ providedIn: 'root' })
export class RoomProvider {
  /** After each change: one that failed can have been carried out all the same. */
  readonly changed = new Subject<void>();

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly queue = inject(ChangeQueue);
  private readonly news = inject(DeviceNews);

  private readonly triedNames = new Set<string>();
  /** The rooms that a screen has shown. */
  private shownIds: readonly string[] = [];

  getAll(): Observable<Room[]> {
    return this.read().pipe(tap((rooms) => (this.shownIds = rooms.map(idOf))));
  }

  /** The first room of exactly this name, or null. */
  getRoom(name: string): Observable<Room | null> {
    return this.read().pipe(map((rooms) => rooms.find((room) => room.name === name) ?? null));
  }

  createRoom(name: string, members?: Members): Observable<RawAnswer> {
    return this.change({
      relativeUrl: 'odm/collections/',
      method: HttpMethod.POST,
      body: roomBody(name, toList(members)),
    });
  }

  /**
   * What the user asks for. An earlier try can have made the room, though its answer was lost or
   * nobody waited for it: then that one gets the members.
   */
  createRoomOnce(name: string, members?: Members): Observable<RawAnswer> {
    const create = () => this.createRoom(name, members);
    const findOrCreate = () =>
      this.read().pipe(
        map((rooms) => rooms.find((room) => room.name === name && !this.isShown(room))),
        switchMap((room) => (room ? this.assignDeviceToRoom(room, members) : create())),
      );
    const request = defer(() => {
      const isTried = this.triedNames.has(name);
      this.triedNames.add(name);
      return isTried ? findOrCreate() : create();
    });
    return this.queue.send('new room', request);
  }

  /** The members are the whole list of devices that the room is to hold. */
  updateRoom(roomId: string, name: string, members: readonly string[]): Observable<RawAnswer> {
    return this.change({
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
    return this.change({
      relativeUrl: path`odm/collections/${room.endpointclientname}`,
      method: HttpMethod.DELETE,
    });
  }

  getDeviceEndPointFromRoomColMembers(devices: readonly Device[]): string[] {
    return devices.map(idOf);
  }

  private read(): Observable<Room[]> {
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

  private isShown(room: Room): boolean {
    return this.shownIds.includes(idOf(room));
  }

  /** All in one turn, for a device can go from room to room. */
  private change(request: RequestRecord<Write>): Observable<RawAnswer> {
    const announce = () => this.changed.next();
    return this.queue
      .send(RoomProvider, this.http.execute(request))
      .pipe(tap({ next: announce, error: announce }));
  }
}

function idOf({ endpointclientname }: Pick<Room, 'endpointclientname'>): string {
  return endpointclientname;
}

function toList(members: Members): readonly string[] {
  if (typeof members === 'string') return members === '' ? [] : [members];
  return members ?? [];
}

function roomBody(name: string, collectionMembers: readonly string[]) {
  return { name, collectionType: 'ROOM', iconType: '', collectionMembers };
}
