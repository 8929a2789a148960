import { Component, Input } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { ObjectId, Option } from '../../../providers/gateway/gateway-records';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { DmzChoice, DmzDetails } from './dmz-details';

type Callback = (choice: DmzChoice) => Promise<void>;

/** One row for each option; a tap hands it back and leaves. */
@Component({
  selector: 'dmz-picker',
  template: `
    <page-frame [heading]="heading" (back)="popPage()">
      <section class="ov-group">
        @for (option of options; track $index) {
          <button type="button" class="rgDetailsDiv" (click)="backToDMZPage(option)">
            <span class="rgMenuValue">{{ option.label }}</span>
          </button>
        }
      </section>
    </page-frame>
  `,
  styles: `
    .rgMenuValue {
      color: var(--ov-ink);
      font: var(--ov-text-label);
    }
  `,
  imports: [PageFrame],
})
export class DmzPicker {
  @Input({ required: true }) heading = '';
  @Input({ required: true }) page!: DmzChoice['page'];
  @Input({ required: true }) options: readonly Option<ObjectId>[] = [];
  @Input({ required: true }) callback!: Callback;

  private readonly stack = pageStack();

  async backToDMZPage(data: Option<ObjectId>): Promise<void> {
    await this.callback({ page: this.page, data });
    await this.stack.pop();
  }

  popPage(): void {
    void this.stack.pop();
  }
}

@Component({
  selector: 'page-rg-dmz-wanlist',
  template: `
    <dmz-picker
      heading="WAN"
      page="wanList"
      [options]="dmzDetails?.wanList ?? []"
      [callback]="callback"
    />
  `,
  imports: [DmzPicker],
})
export class RGDmzWanListPage {
  dmzDetails: DmzDetails | undefined;
  callback: Callback = () => Promise.resolve();
}

@Component({
  selector: 'page-rg-dmz-device-list',
  template: `
    <dmz-picker
      heading="Internal Client"
      page="deviceList"
      [options]="dmzDetails?.deviceList ?? []"
      [callback]="callback"
    />
  `,
  imports: [DmzPicker],
})
export class RGDmzDeviceListPage {
  dmzDetails: DmzDetails | undefined;
  callback: Callback = () => Promise.resolve();
}
