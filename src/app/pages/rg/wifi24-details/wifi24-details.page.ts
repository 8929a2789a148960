/*
 * Frames the 2.4GHz radio form with a heading, a back button and SAVE. The page holds no settings
 * itself: it has the child read on entry, passes SAVE on to it, and opens the page of a network
 * that the child reports as tapped.
 */
import { Component, ViewChild, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import type { WifiNetwork } from '../../../providers/gateway/wifi';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RADIO_24 } from '../wifi/radio-band';
import { WifiRadio } from '../wifi/wifi-radio.component';

@Component({
  selector: 'page-rg-wifi24-details',
  template: `
    <page-frame heading="Wi-Fi 2.4GHz" reads (back)="popPage()">
      <button headerButton save-button (save)="radio.save()">SAVE</button>
      <wifi-radio [band]="band" (open)="Click_2G_SSID($event)" />
    </page-frame>
  `,
  imports: [PageFrame, SaveButton, WifiRadio],
  providers: [ScreenTasks],
})
export class RGWifi24DetailsPage {
  readonly band = RADIO_24;
  /**
   * Static, so the child is found before the first entry hook calls it; it must stay outside
   * conditional template blocks.
   */
  @ViewChild(WifiRadio, { static: true }) readonly radio!: WifiRadio;

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();

  /**
   * Runs at each entry, so coming back from a network's page reads the radio again.
   */
  ionViewWillEnter(): void {
    this.radio.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  Click_2G_SSID({ oid }: WifiNetwork): void {
    const load = () =>
      import('./wifi24-ssid-details/wifi24-ssid-details.page').then((m) => m.RgWifi24SSIDDetails);
    void this.stack.push(load, { oid });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
