import { Component, Input, type OnInit, inject } from '@angular/core';

import { AppEvents } from '../../providers/app-events.provider';
import type { Device } from '../../providers/devices/device';
import { liveStream } from '../../providers/devices/kinds/cameras';
import { isFaultless, troubleOf } from '../../providers/devices/kinds/fault';
import { LoginDataProvider } from '../../providers/login-data.provider';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { pageStack } from '../../providers/navigation/page-stack';

/** The tile of a camera, and the way to its live video. */
@Component({
  selector: 'device-camera',
  template: `
    <button type="button" class="cameraDiv" (click)="openCameraStream()">
      <span class="camera-name">{{ deviceObject.name }}</span>
      @if (cameraStatus) {
        <span class="camera-badge">{{ cameraStatus }}</span>
      }
      <img src="assets/img/playbutton.png" alt="" />
      <span class="camera-live">&nbsp;Live&nbsp;Stream&nbsp;</span>
    </button>
  `,
  styles: 'button { width: 100%; border: 0; text-align: start }',
})
export class CameraComponent implements OnInit {
  @Input({ required: true }) deviceObject!: Device;

  cameraStatus: ReturnType<typeof troubleOf>;

  private readonly events = inject(AppEvents);
  private readonly login = inject(LoginProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly stack = pageStack();

  ngOnInit(): void {
    this.cameraStatus = troubleOf(this.deviceObject);
  }

  openCameraStream(): void {
    const device = this.deviceObject;
    if (!device.status) {
      this.login.trySilentLogin().subscribe();
      return;
    }
    if (device.status !== 'online' || !isFaultless(device)) return;

    const parsedData = liveStream(device, this.loginData.remoteMode === true);
    if (!parsedData) return;
    this.events.publish('showSpinner');
    const load = () => import('../../pages/video/video.page').then((m) => m.VideoPage);
    void this.stack.push(load, { parsedData, playBackMode: false });
  }
}
