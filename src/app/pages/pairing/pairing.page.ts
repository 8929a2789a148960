import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import { map, switchMap } from 'rxjs';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { SearchingSignal } from '../../components/searching-signal/searching-signal.component';
import { Constants } from '../../providers/constants';
import {
  type ControllerModes,
  ControllerSession,
} from '../../providers/devices/controller-session';
import type { Device } from '../../providers/devices/device';
import { DeviceProvider } from '../../providers/devices/device.provider';
import type { LiveEvent } from '../../providers/live-events/live-event';
import { PageStack, pageStack } from '../../providers/navigation/page-stack';
import { PairingProvider } from '../../providers/devices/pairing.provider';
import type { Room } from '../../providers/rooms/room';
import { RoomProvider } from '../../providers/rooms/room.provider';
import { logFailure } from '../../providers/transport/log-failure';

const PAIRING_ERROR = 'Error in pairing the device. Try again';

/** Waits for a new device, puts it into the default room and leads on to its name. */
@Component({
  selector: 'page-pairing',
  templateUrl: './pairing.page.html',
  styleUrl: './pairing.scss',
  imports: [PageFrame, SearchingSignal],
  providers: [PairingProvider, ControllerSession, ScreenTasks],
})
export class PairingPage implements OnInit {
  devicetype = '';
  /** Shows on the page below why the search did not begin, or has ended. */
  callback: ((message: string) => Promise<void>) | undefined;

  _pairingText = 'Initializing';
  _pairingHelpText = 'Please wait...';
  doneText = '';

  private readonly tasks = inject(ScreenTasks);
  private readonly controller = inject(ControllerSession);
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly nav = inject(IonNav);
  private readonly stack = pageStack();
  private readonly destroyed = inject(DestroyRef);

  /** Only the first new device counts. */
  private hasDevice = false;

  ngOnInit(): void {
    this.startPair();
  }

  startPair(): void {
    this.controller.start(modesFor(this.devicetype), {
      open: () => {
        this._pairingText = 'Searching';
        this._pairingHelpText = `Press the hardware button on your ${this.devicetype} device at this time.`;
        this.doneText = 'final';
      },
      event: (event) => this.processSocketMsg(event),
      failed: (message = PAIRING_ERROR) => {
        // A device that has joined needs no more news.
        if (!this.hasDevice) void this.showError(message);
      },
    });
  }

  processSocketMsg(event: LiveEvent): void {
    const { eventType, message, data } = event;
    if (
      eventType === Constants.NEW_DEVICE_ADDED ||
      eventType === Constants.NEW_DEVICE_ADDED_UNSUPPORTED
    ) {
      if (this.hasDevice) return;
      this.hasDevice = true;
      this.takeIn(String(event.endpointclientname ?? ''));
    } else if (eventType?.toUpperCase() === Constants.ERROR) {
      this.controller.resetToDefault();
      const load = () =>
        import('../device/device-not-found/device-not-found.page').then(
          (m) => m.DeviceNotFoundPage,
        );
      void this.stack.push(load, { msg: message, type: data['errorCode'] });
    }
  }

  async showError(message: string): Promise<void> {
    await this.callback?.(message);
    await this.stack.pop();
  }

  dismiss(): void {
    void this.stack.pop();
  }

  /** Runs to its end even when the user leaves: the device has joined and belongs into a room. */
  private takeIn(deviceId: string): void {
    this.devices
      .get(deviceId)
      .pipe(
        switchMap((device) =>
          this.rooms.getRoom(Constants.DEFAULT_ROOM).pipe(map((room) => ({ device, room }))),
        ),
      )
      .subscribe({
        next: ({ device, room }) => this.putIntoRoom(device, deviceId, room),
        error: (failure: unknown) => {
          logFailure('A new device was not read', failure);
          if (this.destroyed.destroyed) return;
          this.controller.resetToDefault();
          this.tasks.showErrorDialog(PAIRING_ERROR);
        },
      });
  }

  private putIntoRoom(deviceData: Device, deviceId: string, room: Room | null): void {
    const filing = room
      ? this.rooms.assignDeviceToRoom(room, deviceId)
      : this.rooms.createRoom(Constants.DEFAULT_ROOM, deviceId);
    filing.subscribe({
      next: () => {
        if (this.destroyed.destroyed) return;
        this.controller.resetToDefault();
        void this.showDevice(deviceData);
      },
      error: (failure: unknown) => {
        logFailure('A new device got no room', failure);
        this.tasks.showErrorDialog(PAIRING_ERROR);
      },
    });
  }

  /** The device has joined, even where an error has led on to another page in the meantime. */
  private async showDevice(deviceData: Device): Promise<void> {
    const top = await this.nav.getActive();
    if (!top?.element) return;
    const load = () =>
      import('../device/device-found/device-found.page').then((m) => m.DeviceFoundPage);
    await new PageStack(this.nav, top.element).push(load, { deviceData, fromPairing: true });
  }
}

/** A camera comes over Wi-Fi, without the controller. */
function modesFor(devicetype: string): ControllerModes | undefined {
  switch (devicetype) {
    case 'Zigbee':
      return { start: 'zigbeeinclusion', idle: 'zigbeeidle' };
    case 'Z-Wave':
      return { start: 'zwaveinclusion', idle: 'zwaveidle' };
    case 'WiFi-Camera':
      return undefined;
    default:
      return { start: 'inclusion', idle: 'idle' };
  }
}
