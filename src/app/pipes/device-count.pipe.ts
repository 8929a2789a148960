import { Pipe, type PipeTransform } from '@angular/core';

/** What a room or a scene tells of its size. */
@Pipe({ name: 'deviceCount' })
export class DeviceCountPipe implements PipeTransform {
  transform(count: number | undefined): string {
    if (!count) return 'NO DEVICES';
    return count === 1 ? '1 DEVICE' : `${count} DEVICES`;
  }
}
