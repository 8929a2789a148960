import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Subscription } from 'rxjs';

import { EmptyState } from '../../../components/empty-state/empty-state.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { DeviceCountPipe } from '../../../pipes/device-count.pipe';
import { ErrorParser } from '../../../providers/transport/error-parser';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { Room } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';

/** Every room with the number of its devices; a tap opens the room. */
@Component({
  selector: 'room-list',
  templateUrl: './room-list.page.html',
  imports: [DeviceCountPipe, EmptyState, IonButton, IonIcon, PageFrame],
})
export class RoomListPage {
  _roomsList: Room[] = [];
  _showLoader = false;
  _errorMsg = '';

  private readonly stack = pageStack();
  private readonly _loginDataProvider = inject(LoginDataProvider);
  private readonly _roomProvider = inject(RoomProvider);
  private readonly errorParser = inject(ErrorParser);
  private readonly destroyed = inject(DestroyRef);

  private reading = Subscription.EMPTY;

  get isAdmin(): boolean {
    return this._loginDataProvider.isIotAdmin;
  }

  ionViewWillEnter(): void {
    this.loadRoomList();
  }

  /** The rows of the last read stay until the new ones are there. */
  loadRoomList(): void {
    this._showLoader = true;
    this.reading.unsubscribe();
    this.reading = this._roomProvider
      .getAll()
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (rooms) => {
          this._roomsList = rooms;
          this._showLoader = false;
        },
        error: (failure: unknown) => (this._errorMsg = this.errorParser.parse(failure)),
      });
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

  messageDone(): void {
    this._errorMsg = '';
  }
}
