import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { provideIotModule, read, sentRequests } from '../../testing/iot-module';
import type { Room } from './room';
import { RoomProvider } from './room.provider';

const room = (endpointclientname: string, name: string): Room => ({
  endpointclientname,
  name,
  collectionMembers: [],
});

describe('RoomProvider', () => {
  let rooms: RoomProvider;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideIotModule() });
    rooms = TestBed.inject(RoomProvider);
  });

  it.each([
    [[room('1', 'lobby'), room('2', 'Lobby'), room('3', 'Lobby')], room('2', 'Lobby')],
    [[room('1', 'lobby')], null],
    [[], null],
    ['not JSON', 'failed'],
  ])('finds the first room of exactly this name', (answer, found) => {
    expect(read(rooms.getRoom('Lobby'), answer)).toEqual(found);
  });

  it('makes a room once, though the answer of the first try was lost', () => {
    read(rooms.getAll(), [room('r1', 'Attic')]);
    const changed = vi.fn();
    rooms.changed.subscribe(changed);
    const requests = TestBed.inject(HttpTestingController);
    const create = () => rooms.createRoomOnce('Attic', ['a']).subscribe({ error: () => undefined });
    create();
    // Nobody waits for the first ones any more.
    create();
    create();
    requests.expectOne({ method: 'POST' }).error(new ProgressEvent('error'));
    expect(changed).toHaveBeenCalledTimes(1);
    requests
      .expectOne({ method: 'GET' })
      .flush(JSON.stringify([room('r1', 'Attic'), room('r2', 'Attic')]));
    expect(sentRequests()).toEqual([
      'PUT odm/collections/r2 {"name":"Attic","collectionType":"ROOM","iconType":"","collectionMembers":["a"]}',
      'GET odm/collections?type=room',
    ]);
  });

  it('writes rooms', () => {
    rooms.createRoom('Attic', '').subscribe();
    rooms.createRoom('Attic', ['b', 'a']).subscribe();
    rooms.assignDeviceToRoom(room('r 1', 'Lobby'), 'a').subscribe();
    rooms.updateRoom('r:2', 'Den', ['a']).subscribe();
    rooms.deleteRoom(room('r:2', 'Den')).subscribe();

    const body = (name: string, members: string) =>
      `{"name":"${name}","collectionType":"ROOM","iconType":"","collectionMembers":[${members}]}`;
    expect(sentRequests()).toEqual([
      `POST odm/collections/ ${body('Attic', '')}`,
      `POST odm/collections/ ${body('Attic', '"b","a"')}`,
      `PUT odm/collections/r%201 ${body('Lobby', '"a"')}`,
      `PUT odm/collections/r:2 ${body('Den', '"a"')}`,
      'DELETE odm/collections/r:2',
    ]);
  });
});
