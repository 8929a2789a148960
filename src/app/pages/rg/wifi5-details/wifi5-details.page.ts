/*
 * Frames the 5GHz radio form with its heading, back button and SAVE. Reading and saving are left
 * to the child component; the page tells it when to read, ends its tasks on leaving, and opens the
 * page of the network that the child emits.
 */
import { Component, ViewChild, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import type { WifiNetwork } from '../../../providers/gateway/wifi';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RADIO_5 } from '../wifi/radio-band';
import { WifiRadio } from '../wifi/wifi-radio.component';

@Component({
  selector: 'page-rg-wifi5-details',
  template: `
    <page-frame heading="Wi-Fi 5GHz" reads (back)="popPage()">
      <button headerButton save-button (save)="radio.save()">SAVE</button>
      <wifi-radio [band]="band" (open)="Click_5G_SSID($event)" />
    </page-frame>
  `,
  imports: [PageFrame, SaveButton, WifiRadio],
  providers: [ScreenTasks],
})
export class RGWifi5DetailsPage {
  readonly band = RADIO_5;
  /**
   * Static, so that it is set by the time the entry hook uses it, which a child inside a
   * conditional block would not be.
   */
  @ViewChild(WifiRadio, { static: true }) readonly radio!: WifiRadio;

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();

  ionViewWillEnter(): void {
    this.radio.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  Click_5G_SSID({ oid }: WifiNetwork): void {
    // The page's code is imported only when a network is tapped; just the `oid` travels along.
    const load = () =>
      import('./wifi5-ssid-details/wifi5-ssid-details.page').then((m) => m.RgWifi5SSIDDetails);
    void this.stack.push(load, { oid });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
