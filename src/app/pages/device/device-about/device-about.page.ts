/*
 * Presents facts about one device and lets the user go on to the password page of a camera that is
 * online without an error. On init the device is first put into _deviceData, from which the later
 * steps read, so that assignment has to stay in front. For a camera, init also sends a request
 * whose answer is not used.
 */
import { Component, type OnInit, inject } from '@angular/core';

import { FactGroup } from '../../../components/fact-group/fact-group.component';
import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ApiCandy } from '../../../providers/api-candy';
import type { Device } from '../../../providers/devices/device';
import { HttpMethod, HttpProvider } from '../../../providers/transport/http.provider';
import { logFailure } from '../../../providers/transport/log-failure';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { fillPath } from '../../../providers/transport/request-path';

const NETWORKS = new Map([
  ['zwave', 'Z-Wave'],
  ['zigbee', 'ZigBee'],
  ['wifi', 'WiFi'],
]);

/** What a device tells about itself, and the way to a camera's password. */
@Component({
  selector: 'page-device-about',
  templateUrl: './device-about.page.html',
  imports: [FactGroup, MenuRow, PageFrame],
})
export class DeviceAboutPage implements OnInit {
  deviceData!: Device;

  _deviceData!: Device;
  networkType = '';
  _isCameraDeviceOnline = false;

  readonly loginDataProvider = inject(LoginDataProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly http = inject(HttpProvider);
  private readonly stack = pageStack();

  ngOnInit(): void {
    this._deviceData = this.deviceData;
    this.showPasswordChange();
    this.setNetworkType();
  }

  showPasswordChange(): void {
    const { deviceType, status, errorCode, endpointclientname } = this._deviceData;
    if (deviceType !== 'camera') return;
    // Both must hold, and the comparison is strict: a camera that is online but has no errorCode
    // at all does not count as online.
    this._isCameraDeviceOnline = status === 'online' && errorCode === 0;

    // Nothing shows the answer: asking makes the module look at the camera's storage again.
    const relativeUrl = fillPath(
      this.apiCandy.getApiUrl('getSDCardInfo'),
      '<replacewithendpoint>',
      endpointclientname,
    );
    // The request also goes out for a camera that is offline. The error handler keeps a failure
    // from surfacing as an unhandled error; the page carries on unchanged.
    this.http.execute({ relativeUrl, method: HttpMethod.GET }).subscribe({
      error: (failure: unknown) => logFailure(`GET ${relativeUrl}`, failure),
    });
  }

  setNetworkType(): void {
    const network = this._deviceData.networkType ?? '';
    // The lookup is case-sensitive: "zigbee" gives "ZigBee", while "Zigbee" falls through to
    // "ZIGBEE". A missing type gives an empty text.
    this.networkType = NETWORKS.get(network) ?? network.toUpperCase();
  }

  goToPasswordChange(): void {
    // Guards the method itself, so a tap does nothing for other devices or an offline camera,
    // whatever the template shows.
    if (!this._isCameraDeviceOnline) return;
    const load = () =>
      import('../../change-password/change-password.page').then((m) => m.ChangePasswordPage);
    void this.stack.push(load, { deviceData: this._deviceData });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
