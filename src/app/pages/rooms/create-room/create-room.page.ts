/*
 * Takes the name of a new room and checks it at each key and again on submission.
 * `fromAssignDevicePage` decides what follows: either the room is created at once and the page
 * closes, or the name travels on to the page that chooses devices and nothing is created yet.
 */
import { Component, inject } from '@angular/core';

import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { Constants } from '../../../providers/constants';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { Room } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { confirmName, creationError, isRoomName, roomNameError } from '../room-name';

/**
 * The name of a new room. From the room list the choice of its devices follows, which creates it;
 * from the rooms offered to a device it is created here, still empty.
 */
@Component({
  selector: 'page-create-room',
  templateUrl: './create-room.page.html',
  styleUrl: './create-room.page.scss',
  imports: [NameInput, PageFrame],
  providers: [ScreenTasks],
})
export class CreateRoomPage {
  roomsList: Room[] = [];
  fromAssignDevicePage = false;

  _newRoomName = '';
  _nextDisabledColor: string = Constants.DISABLED_COLOR;

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rooms = inject(RoomProvider);

  get _nextOrDone(): string {
    return this.fromAssignDevicePage ? 'Done' : 'Next';
  }

  onKey(): void {
    const name = this._newRoomName;
    // The message and the button colour are both worked out from the text as typed, while
    // `createRoom` trims it first.
    this.tasks.showErrorDialog(roomNameError(name), 'name');
    this._nextDisabledColor = isRoomName(name) ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  createRoom(): void {
    // A second tap during a running save must not start another one.
    if (this.tasks.saving) return;
    const name = this._newRoomName.trim();
    // The colour set in `onKey` blocks nothing by itself, so both checks have to pass here before
    // the name is used.
    if (!confirmName(name, this.tasks) || !isRoomName(name)) return;

    if (!this.fromAssignDevicePage) this.chooseDevices(name);
    else this.tasks.save(this.rooms.createRoomOnce(name), () => this.popPage(), creationError);
  }

  popPage(): void {
    void this.stack.pop();
  }

  private chooseDevices(roomName: string): void {
    const load = () => import('../add-to-room/add-to-room.page').then((m) => m.AddToRoomPage);
    // The rooms go along because the next page looks up in them which room each free device
    // belongs to.
    void this.stack.push(load, { roomName, roomsList: this.roomsList });
  }
}
