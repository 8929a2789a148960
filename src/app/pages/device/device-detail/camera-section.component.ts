import { Component, Input, type OnInit, inject } from '@angular/core';

import { CheckRow } from '../../../components/form-field/check-row.component';
import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { ApiCandy } from '../../../providers/api-candy';
import { type Device, instanceOf } from '../../../providers/devices/device';
import { type StreamDescriptor, liveStream } from '../../../providers/devices/kinds/cameras';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { HttpMethod, HttpProvider } from '../../../providers/transport/http.provider';
import { fillPath } from '../../../providers/transport/request-path';

/** What a camera sees now, what it has recorded, and whether it records by itself. */
@Component({
  selector: 'camera-section',
  template: `
    <button type="button" class="cameraDiv" (click)="openCameraStream()">
      <img src="assets/img/playbutton.png" alt="" />
      <span class="camera-live">&nbsp;Live&nbsp;Stream&nbsp;</span>
    </button>
    <section class="ov-group">
      @if (hasStorage) {
        <check-row
          label="Auto Record"
          [value]="_eventEnable"
          (valueChange)="_eventEnable = $event; setAutoRecord()"
        />
      }
      <button menuRow label="Videos and Photos" (click)="goToCameraSelectPage()"></button>
    </section>
  `,
  styles: `
    .cameraDiv {
      width: calc(100% - 2 * var(--ov-4));
      margin: 0 var(--ov-4) var(--ov-4);
      border: 0;
    }
  `,
  imports: [CheckRow, MenuRow],
})
export class CameraSection implements OnInit {
  /** Online and in order. */
  @Input({ required: true }) device!: Device;

  _eventEnable = false;

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly loginData = inject(LoginDataProvider);
  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);

  get hasStorage(): boolean {
    return instanceOf(this.device, 'Storage')?.status !== 'INVALID';
  }

  ngOnInit(): void {
    const recording = instanceOf(this.device, 'CameraEvent');
    if (!recording?.eventEnable) return;
    this._eventEnable = recording._eventEnable = recording.eventEnable === 'yes';
  }

  openCameraStream(): void {
    const parsedData = this.getParsedData();
    if (!parsedData) return;
    const load = () => import('../../video/video.page').then((m) => m.VideoPage);
    void this.stack.push(load, { parsedData, playBackMode: false });
  }

  getParsedData(): StreamDescriptor | undefined {
    const access = instanceOf(this.device, 'Camera');
    if (access && !access.password) {
      this.tasks.showErrorDialog('Camera password is empty. Please add a password.');
      return undefined;
    }
    return liveStream(this.device, this.loginData.remoteMode === true);
  }

  setAutoRecord(): void {
    const relativeUrl = fillPath(
      this.apiCandy.getApiUrl('setAutoRecord'),
      '<replacewithendpoint>',
      this.device.endpointclientname,
    );
    const body = {
      eventName: 'MotionRec',
      eventAction: 'VIDEO',
      eventDuration: 10,
      eventMediaFilePrefix:
        instanceOf(this.device, 'CameraEvent')?.eventMediaFilePrefix || 'default-prfx',
      eventTrigger: 'MOTION',
      eventEnable: this._eventEnable ? 'yes' : 'no',
    };
    const change = this.http.execute({ relativeUrl, method: HttpMethod.PUT, body });
    this.tasks.send(change, undefined, undefined, { quiet: true });
  }

  goToCameraSelectPage(): void {
    const load = () =>
      import('../../camera-file-select/camera-file-select.page').then(
        (m) => m.CameraFileSelectPage,
      );
    const { endpointclientname } = this.device;
    void this.stack.push(load, {
      endPointClientName: endpointclientname,
      deviceData: this.device,
    });
  }
}
