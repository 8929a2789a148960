/*
 * Draws the dashboard of one room from its record and the device tiles merged into it, and takes
 * its view out of change detection while the room is not near the visible one.
 */
import { ChangeDetectorRef, Component, Input, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { CameraComponent } from '../../../components/device-camera/device-camera.component';
import { DeviceSensor } from '../../../components/device-sensor/device-sensor.component';
import { DeviceSlider } from '../../../components/device-slider/device-slider.component';
import { DeviceSwitch } from '../../../components/device-switch/device-switch.component';
import { DeviceThermostat } from '../../../components/device-thermostat/device-thermostat.component';
import type { DeviceTiles } from '../../../providers/devices/device-tiles';
import { degrees } from '../../../providers/devices/kinds/sensors';
import type { Room } from '../../../providers/rooms/room';

/**
 * A single object is both: the page assigns the tiles onto the room's record, so new tiles arrive
 * without a new reference.
 */
export type ShownRoom = Room & DeviceTiles;

/** One room's dashboard, which scrolls by itself. */
@Component({
  selector: 'room-slide',
  templateUrl: './room-slide.component.html',
  styleUrl: './room-slide.component.scss',
  imports: [CameraComponent, DeviceSensor, DeviceSlider, DeviceSwitch, DeviceThermostat, IonIcon],
})
export class RoomSlide {
  @Input({ required: true }) room!: ShownRoom;

  readonly degrees = degrees;
  private readonly view = inject(ChangeDetectorRef);

  /** A room is built when the finger first comes near it, and redrawn only while it is near. */
  @Input({ required: true }) set isNear(isNear: boolean) {
    // Detaching keeps the DOM as last drawn; changes made meanwhile appear only after the view is
    // attached again.
    if (isNear) this.view.reattach();
    else this.view.detach();
  }
}
