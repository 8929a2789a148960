import { Component, inject } from '@angular/core';
import { map } from 'rxjs';

import { AddRow } from '../../../components/add-row/add-row.component';
import { EntryList } from '../../../components/entry-list/entry-list.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  DOMAIN_TO_DOMAIN,
  DOMAIN_TO_IP,
  type DnsList,
  type DnsMapping,
  type DnsStatus,
  readDnsStatus,
} from '../../../providers/gateway/dns-mappings';
import type { ObjectId } from '../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { DNSAddPage } from './add-dns/add-dns.page';

/** The names that the gateway itself knows the answer to. */
@Component({
  selector: 'page-rg-dns',
  templateUrl: './dns.page.html',
  imports: [AddRow, EntryList, PageFrame],
  providers: [ScreenTasks],
})
export class DNSPage {
  readonly lists = [DOMAIN_TO_DOMAIN, DOMAIN_TO_IP];
  dnsGroups: DnsStatus = {};

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly deletionSheet = inject(DeletionSheet);

  ionViewDidEnter(): void {
    this.loadDNSStatus();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  /** The gateway can go on listing an address for a moment after it was deleted. */
  loadDNSStatus(deletedAddress?: ObjectId): void {
    const status = this.rg.readText('getDnsStatus').pipe(map(readDnsStatus));
    this.tasks.loadPage(status, ({ domain_to_domain, domain_to_ip }) => {
      this.dnsGroups = {
        domain_to_domain,
        domain_to_ip: domain_to_ip.filter(({ oid }) => !deletedAddress || oid !== deletedAddress),
      };
    });
  }

  async deleteDomainEntry({ oid }: DnsMapping, list: DnsList): Promise<void> {
    if (this.tasks._showLoader) return;
    if (!(await this.deletionSheet.confirm())) return;
    const form = { act: 'Del', oid };
    this.tasks.send(
      this.rg.change(list.url, form),
      () => this.loadDNSStatus(list === DOMAIN_TO_IP ? oid : undefined),
      'Failed to delete DNS Entry',
    );
  }

  addDNSEntry(list: DnsList): void {
    this.openEntry({ list, dnsGroups: this.dnsGroups, editMode: true });
  }

  viewDNSEntry(domainData: DnsMapping, list: DnsList): void {
    this.openEntry({ list, domainData });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private openEntry(params: Partial<DNSAddPage>): void {
    void this.stack.push(() => import('./add-dns/add-dns.page').then((m) => m.DNSAddPage), params);
  }
}
