import { Component, Input } from '@angular/core';

import type { SensorTile } from '../../providers/devices/device';

/** One reading of a sensor, or the connection of a repeater. */
@Component({
  selector: 'device-sensor',
  templateUrl: './device-sensor.component.html',
  styles: 'picture { display: contents }',
})
export class DeviceSensor {
  @Input({ required: true }) deviceObject!: SensorTile;
}
