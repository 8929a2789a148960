import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { EmptyState } from '../../../components/empty-state/empty-state.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { DeviceCountPipe } from '../../../pipes/device-count.pipe';
import { DeviceNews } from '../../../providers/devices/device-news';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { Room } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';

/** Every room with the number of its devices; a tap opens the room. */
@Component({
  selector: 'room-list',
  templateUrl: './room-list.page.html',
  imports: [DeviceCountPipe, EmptyState, IonButton, IonIcon, PageFrame],
  providers: [ScreenTasks],
})
export class RoomListPage {
  _roomsList: Room[] = [];

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly _loginDataProvider = inject(LoginDataProvider);
  private readonly _roomProvider = inject(RoomProvider);

  constructor() {
    // A room opens with the records of this list.
    inject(DeviceNews).follow(() => this._roomsList.flatMap((room) => room.collectionMembers));
    this.tasks.rereadOn(this._roomProvider.changed, () => this.loadRoomList());
  }

  get isAdmin(): boolean {
    return this._loginDataProvider.isIotAdmin;
  }

  ionViewWillEnter(): void {
    this.loadRoomList();
  }

  /** The rows of the last read stay until the new ones are there. */
  loadRoomList(): void {
    this.tasks.endReads();
    this.tasks.load(this._roomProvider.getAll(), (rooms) => (this._roomsList = rooms));
  }

  createRoomPage(): void {
    const load = () => import('../create-room/create-room.page').then((m) => m.CreateRoomPage);
    void this.stack.push(load, { roomsList: this._roomsList });
  }

  presentDarkWorldPageModal(selectedRoom: number): void {
    const load = () =>
      import('../display-dark-world-room/display-dark-world-room.page').then(
        (m) => m.DisplayDarkWorldRoomPage,
      );
    void this.stack.push(load, { selectedRoom, roomsList: this._roomsList });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
