import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { type Observable, map } from 'rxjs';

import { EntryList } from '../../../components/entry-list/entry-list.component';
import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import type { ListRow, ObjectId, Option } from '../../../providers/gateway/gateway-records';
import { type FormRecord, RGProvider } from '../../../providers/gateway/rg.provider';
import { isOn } from '../../../providers/gateway/gateway-switch';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { readList, readRecord } from '../../../providers/transport/answer';

type Mode = 'include' | 'exclude';

/** Shown with its address alone; an address can stand in the list with several ports. */
export interface UrlRow extends ListRow<{ URLAddress: string }> {
  PortNumber: string | number | undefined;
}

const MODES: readonly Option<Mode>[] = [
  { label: 'Allow', value: 'include' },
  { label: 'Block', value: 'exclude' },
];

/** Which web addresses the home may open, or may not. */
@Component({
  selector: 'page-rg-url-filter',
  templateUrl: './url-filter.page.html',
  imports: [ChoiceRow, EntryList, PageFrame, SwitchRow, IonButton, IonIcon],
  providers: [ScreenTasks],
})
export class RGUrlFilterPage {
  _enableInternetAccess = false;
  mode: Mode | undefined;
  readonly _enableMode = MODES;
  urlListObj: readonly UrlRow[] = [];

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly deletionSheet = inject(DeletionSheet);

  ionViewDidEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  initialize(): void {
    const status = this.rg.read('urlFilterStatus').pipe(map(readUrlFilter));
    this.tasks.loadPage(status, ({ Enable, mode, rows }) => {
      this.urlListObj = rows;
      this._enableInternetAccess = isOn(Enable, true);
      this.mode = mode;
    });
  }

  enableInternetAccessChange(on: boolean): void {
    this._enableInternetAccess = on;
    this.tasks.send(
      this.post({ act: 'Config', url_config_enable: on ? 1 : 0 }),
      undefined,
      'Unable to Enable/Disable mode. Please try again later',
    );
  }

  changeMode(mode: Mode): void {
    this.mode = mode;
    this.tasks.send(
      this.post({ act: 'Config', url_exclude_mode: mode === 'exclude' ? 'Exclude' : 'Include' }),
      undefined,
      'Unable to change mode. Please try again later',
    );
  }

  async presentActionSheet(id: ObjectId): Promise<void> {
    if (!(await this.deletionSheet.confirm())) return;
    this.tasks.send(
      this.post({ act: 'Del', oid: id }),
      () => this.initialize(),
      'Unable to delete URL filter. Please try again later',
    );
  }

  goToAddURLPage(): void {
    const { urlListObj: urlList } = this;
    void this.stack.push(() => import('./add-url/add-url.page').then((m) => m.RGAddUrlPage), {
      urlList,
    });
  }

  goToViewUrlPage(group: UrlRow): void {
    void this.stack.push(() => import('./view-url/view-url.page').then((m) => m.RGViewUrlPage), {
      group,
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private post(form: FormRecord): Observable<unknown> {
    return this.rg.change('postURLFilterData', form);
  }
}

/** An entry of `urlfilter_status_app.cgi`. */
interface UrlEntry {
  oid: ObjectId;
  UrlAddress?: string;
  PortNumber?: string | number;
}

function readUrlFilter(answer: unknown) {
  const { Enable, ExcludeMode } = readRecord(answer);
  const word = String(ExcludeMode).toLowerCase();
  return {
    Enable,
    mode: MODES.find(({ value }) => value === word)?.value,
    rows: readList<UrlEntry>(answer, 'urlListObj').map(toRow),
  };
}

function toRow({ oid, UrlAddress = '', PortNumber }: UrlEntry): UrlRow {
  return {
    name: UrlAddress,
    PortNumber,
    id: oid,
    items: [{ URLAddress: `${UrlAddress}:${PortNumber ?? ''}` }],
  };
}
