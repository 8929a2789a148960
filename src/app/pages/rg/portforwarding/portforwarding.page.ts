import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concat, last, map, tap } from 'rxjs';

import { EmptyState } from '../../../components/empty-state/empty-state.component';
import { EntryList } from '../../../components/entry-list/entry-list.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  type GatewayDevice,
  type WanConnection,
  readDevices,
  readWanConnections,
} from '../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { Refusal } from '../../../providers/transport/answer';
import {
  type PortForwardRow,
  type PortMappingGroup,
  clientOptions,
  readPortMappings,
  toRows,
  wanOptions,
} from './port-forwarding';

/** What the gateway says of a rule that it will not delete. */
const REFUSED = 3;

/** The rules that let traffic from the internet through to a device of the home. */
@Component({
  selector: 'page-rg-portforwarding',
  templateUrl: './portforwarding.page.html',
  imports: [EmptyState, EntryList, PageFrame, IonButton, IonIcon],
  providers: [ScreenTasks],
})
export class RgPortforwardingPage {
  PortForwardingDetails: { groups: readonly PortForwardRow[] } = { groups: [] };

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly deletionSheet = inject(DeletionSheet);

  private wanList: WanConnection[] = [];
  private devicesList: GatewayDevice[] = [];
  private PortMappingsList: PortMappingGroup[] = [];

  ionViewWillEnter(): void {
    this.initialize();
  }

  initialize(): void {
    const reads = concat(
      this.rg.read('getWanList').pipe(
        map(readWanConnections),
        tap((connections) => (this.wanList = connections)),
      ),
      this.rg.read('indexCgi').pipe(
        map(readDevices),
        tap((clients) => (this.devicesList = clients)),
      ),
      this.rg.read('getPortMaps').pipe(
        map(readPortMappings),
        tap((groups) => (this.PortMappingsList = groups)),
      ),
    );
    this.tasks.loadPage(reads.pipe(last()), () => {
      const groups = toRows(this.PortMappingsList, this.wanList, this.devicesList);
      this.PortForwardingDetails = { groups };
    });
  }

  addPortforwardingPage(): void {
    void this.stack.push(
      () =>
        import('./add-port-forwarding/add-port-forwarding.page').then(
          (m) => m.RgAddPortforwardingPage,
        ),
      {
        deviceList: clientOptions(this.devicesList),
        wanList: wanOptions(this.wanList),
        PortMappingsList: this.PortMappingsList,
      },
    );
  }

  goToPortforwardingInfoPage(portforwardData: PortForwardRow): void {
    void this.stack.push(
      () =>
        import('./portforwarding-info/portforwarding-info.page').then(
          (m) => m.RgPortforwardingInfoPage,
        ),
      { portforwardData },
    );
  }

  async delPortForwardingEntry({ id, wanType }: PortForwardRow): Promise<void> {
    if (!(await this.deletionSheet.confirm())) return;
    this.tasks.send(
      this.rg.change('postPortMaps', { act: 'Del', id, wanType }, 'zero'),
      () => this.initialize(),
      (failure) => {
        if (!(failure instanceof Refusal)) return 'Error in deleting the port forwarding entry.';
        return failure.result === REFUSED ? 'Error deleting port forwarding rule!' : undefined;
      },
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
