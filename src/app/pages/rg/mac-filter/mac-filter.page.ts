import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { type Observable, map, switchMap, tap } from 'rxjs';

import { EntryList } from '../../../components/entry-list/entry-list.component';
import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import {
  type ListRow,
  type MacFilter,
  type ObjectId,
  type Option,
  readDevices,
  readMacFilter,
} from '../../../providers/gateway/gateway-records';
import { ownClient } from '../../../providers/gateway/own-client';
import { type FormRecord, RGProvider } from '../../../providers/gateway/rg.provider';
import { isOn } from '../../../providers/gateway/gateway-switch';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { QuestionSheet } from '../../../providers/navigation/question-sheet';
import { Refusal } from '../../../providers/transport/answer';

type Mode = 'allow' | 'block';

export type MacRow = ListRow<{ ExcludeMode: unknown; MacAddress: string }>;

const MODES: readonly Option<Mode>[] = [
  { label: 'Allow', value: 'allow' },
  { label: 'Block', value: 'block' },
];

/** Which devices the gateway keeps out, or which alone it lets through. */
@Component({
  selector: 'page-rg-mac-filter',
  templateUrl: './mac-filter.page.html',
  imports: [ChoiceRow, EntryList, PageFrame, SwitchRow, IonButton, IonIcon],
  providers: [ScreenTasks],
})
export class MacFilterPage {
  _enableInternetAccess = false;
  mode: Mode | undefined;
  readonly _enableMode = MODES;
  MACList: readonly MacRow[] = [];

  /** The mode as the gateway has it; undefined while a change may have reached it unheard. */
  private loadedMode: Mode | undefined;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly phone = inject(PHONE);
  private readonly questions = inject(QuestionSheet);
  private readonly deletionSheet = inject(DeletionSheet);

  ionViewDidEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  initialize(): void {
    const status = this.rg.read('macFilterStatus').pipe(map(readMacFilter));
    this.tasks.loadPage(status, (filter) => {
      this.MACList = toRows(filter);
      this._enableInternetAccess = isOn(filter.Enable, true);
      this.mode = this.loadedMode = filter.ExcludeMode === 'BLOCKED' ? 'block' : 'allow';
    });
  }

  enableInternetAccessChange(on: boolean): void {
    this._enableInternetAccess = on;
    this.tasks.send(
      this.post({ act: 'Config', Enable: on ? 1 : 0 }),
      undefined,
      'Unable to Enable/Disable mode. Please try again later',
    );
  }

  async changeModeConfirm(mode: Mode): Promise<void> {
    this.mode = mode;
    if (await this.questions.ask('Are you sure to change Mode?', 'OK')) this.setMode(mode);
    else this.mode = this.loadedMode;
  }

  setMode(mode: Mode): void {
    if (mode === 'block' && this.loadedMode === 'block') return;
    this.tasks.send(
      mode === 'block' ? this.postMode('BLOCKED', '') : this.allowWithOwnMac(),
      () => this.initialize(),
      'Unable to change mode. Please try again later',
    );
  }

  delMACAddress({ name, id }: MacRow): void {
    this.tasks.load(
      this.readOwnMac(),
      (mac) => {
        if (mac === name) this.tasks.showErrorDialog('Cannot delete local mac from whiltelist');
        else void this.presentActionSheet(id);
      },
      'Unable to delete MAC address. Please try again later',
      { quiet: true },
    );
  }

  async presentActionSheet(id: ObjectId): Promise<void> {
    if (!(await this.stack.isOnTop()) || !(await this.deletionSheet.confirm())) return;
    this.tasks.send(
      this.post({ act: 'Del', oid: id }),
      () => this.initialize(),
      'Unable to delete MAC Address. Please try again later',
    );
  }

  goToAddMacPage(): void {
    const { MACList: macList } = this;
    void this.stack.push(
      () => import('./add-mac-address/add-mac-address.page').then((m) => m.AddMacAddressPage),
      { macList },
    );
  }

  goToViewMacPage(group: MacRow): void {
    void this.stack.push(() => import('./view-mac/view-mac.page').then((m) => m.RGViewMacPage), {
      group,
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** This phone goes onto the list first: it must not lock itself out. */
  private allowWithOwnMac(): Observable<unknown> {
    return this.readOwnMac().pipe(
      tap((mac) => {
        if (!mac) throw new Refusal('unknown address');
      }),
      tap({ error: () => (this.mode = this.loadedMode) }),
      switchMap((mac) => this.postMode('FORWARD', mac)),
    );
  }

  private postMode(excludeMode: string, mac: string | undefined): Observable<unknown> {
    this.loadedMode = undefined;
    return this.post({ act: 'Config', excludeMode, mac_address: mac });
  }

  private readOwnMac(): Observable<string | undefined> {
    return this.rg.read('indexCgi').pipe(
      switchMap((index) => ownClient(this.phone, readDevices(index))),
      map((client) => client?.MACAddress),
    );
  }

  private post(form: FormRecord): Observable<unknown> {
    return this.rg.change('macFilter', form);
  }
}

function toRows({ ExcludeMode, mac_filter_list }: MacFilter): MacRow[] {
  return mac_filter_list.map(({ MacAddress = '', oid }) => ({
    name: MacAddress,
    id: oid,
    items: [{ ExcludeMode, MacAddress }],
  }));
}
