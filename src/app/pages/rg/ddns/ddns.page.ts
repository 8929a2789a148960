import { Component, inject } from '@angular/core';
import { map } from 'rxjs';

import { EntryList } from '../../../components/entry-list/entry-list.component';
import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  type WanConnection,
  carriesInternet,
  readWanConnections,
} from '../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { pageStack } from '../../../providers/navigation/page-stack';

/** The connections that can keep a domain name pointed at themselves. */
@Component({
  selector: 'page-rg-ddns',
  templateUrl: './ddns.page.html',
  imports: [EntryList, MenuRow, PageFrame],
  providers: [ScreenTasks],
})
export class DDNSPage {
  ddnsList: readonly WanConnection[] = [];

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);

  ionViewDidEnter(): void {
    this.loadDDNSStatus();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  loadDDNSStatus(): void {
    const connections = this.rg.read('getWanList').pipe(map(readWanConnections));
    this.tasks.loadPage(connections, (list) => (this.ddnsList = list.filter(carriesInternet)));
  }

  editDdnsPage({ oid: ddnsEditId }: WanConnection): void {
    void this.stack.push(() => import('./edit-ddns/edit-ddns.page').then((m) => m.DDNSEditPage), {
      ddnsEditId,
    });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
