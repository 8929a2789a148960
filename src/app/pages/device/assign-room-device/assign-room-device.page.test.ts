/*
 * Checks when choosing a room sends an assignment for a device that comes from pairing, and what
 * the next page is given. The navigation and the room provider are stubs, and one page instance
 * lives through three choices. The stub reads the room list from a variable on each call, so the
 * test can move the device between two entries of the page.
 */
import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';
import { NEVER, of } from 'rxjs';

import { registerIcons } from '../../../icons';
import type { Device } from '../../../providers/devices/device';
import type { Room } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { AssignRoomDevicePage } from './assign-room-device.page';

describe('AssignRoomDevicePage', () => {
  beforeAll(async () => {
    registerIcons();
    // The first load of the page that follows takes long on a busy machine.
    await import('../device-detail/device-detail.page');
  }, 120_000);

  it('moves a newly paired device unless it is where it should be', async () => {
    const deviceData: Device = { endpointclientname: 'lamp' };
    const room = (name: string, ...collectionMembers: Device[]): Room => ({
      endpointclientname: name,
      name,
      collectionMembers,
    });
    // The Kitchen stays first in this list and in the later one, as the assertions refer to it by
    // index.
    let rooms = [room('Kitchen'), room('Lobby', deviceData)];
    const assignDeviceToRoom = vi.fn(() => of({}));
    const push = vi.fn(async () => true);
    const getActive = async () => ({ element: document.body });
    TestBed.configureTestingModule({
      providers: [
        { provide: IonNav, useValue: { push, getActive } },
        {
          provide: RoomProvider,
          useValue: { getAll: () => of(rooms), changed: NEVER, assignDeviceToRoom },
        },
      ],
    });
    const page = TestBed.createComponent(AssignRoomDevicePage);
    Object.assign(page.componentInstance, { deviceData, fromPairing: true });
    // Called by hand, since no Ionic navigation runs here. The device must be set before, because
    // the read looks up which room holds it.
    page.componentInstance.ionViewWillEnter();
    page.detectChanges();

    const choose = async (name: string) => {
      const rows = (page.nativeElement as HTMLElement).querySelectorAll('button');
      [...rows].find(({ textContent }) => textContent.includes(name))?.click();
      // The push follows a dynamic import of the detail page, so it cannot be expected right after
      // the click.
      await vi.waitFor(() => expect(push).toHaveBeenCalledOnce(), 20_000);
      // Until the next page is there, no other room can be chosen.
      await vi.waitFor(() => expect(page.componentInstance.isAssigning).toBe(false), 20_000);
      const roomObj = rooms.find((candidate) => candidate.name === name);
      const params = { deviceData, roomObj, fromAssignRoom: true, fromPairing: true };
      expect(push).toHaveBeenCalledWith(expect.any(Function), params);
      // Cleared so that the next choice again counts exactly one push. The assignment mock is not
      // cleared, so its count runs on to two.
      push.mockClear();
    };

    // Pairing has put it into the lobby.
    await choose('Lobby');
    expect(assignDeviceToRoom).not.toHaveBeenCalled();
    await choose('Kitchen');
    expect(assignDeviceToRoom).toHaveBeenLastCalledWith(rooms[0], 'lamp');
    // On the page of the device, or on another phone, it has moved on since.
    rooms = [room('Kitchen'), room('Lobby'), room('Den', deviceData)];
    page.componentInstance.ionViewWillEnter();
    page.detectChanges();
    await choose('Kitchen');
    // The Kitchen was also the last room assigned, but the new read has the device in the Den, so
    // a second request must go out.
    expect(assignDeviceToRoom).toHaveBeenLastCalledWith(rooms[0], 'lamp');
    expect(assignDeviceToRoom).toHaveBeenCalledTimes(2);
  });
});
