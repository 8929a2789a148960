import { Component, type OnInit, inject } from '@angular/core';
import { map, switchMap } from 'rxjs';

import { ChoiceRow } from '../../../../components/form-field/choice-row.component';
import { FormField } from '../../../../components/form-field/form-field.component';
import { SwitchRow } from '../../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { toDynamicDns } from '../../../../providers/gateway/dynamic-dns';
import { type ObjectId, readWanConnections } from '../../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { readPlaces } from '../../../../providers/transport/answer';
import { SETTINGS } from '../../../../settings';

/** The service that keeps a domain name pointed at one of the gateway's connections. */
@Component({
  selector: 'page-rg-edit-ddns',
  templateUrl: './edit-ddns.page.html',
  imports: [ChoiceRow, FormField, PageFrame, SaveButton, SwitchRow],
  providers: [ScreenTasks],
})
export class DDNSEditPage implements OnInit {
  /** The connection. */
  ddnsEditId: ObjectId | undefined;
  readonly ISPList = inject(SETTINGS).dynamicDnsServices;
  DDNSEditDetails = toDynamicDns(this.ISPList);

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);

  ngOnInit(): void {
    this.getDdnsData();
  }

  getDdnsData(): void {
    const details = this.rg.read('getDdnsStatus').pipe(
      map((answer) => readPlaces(answer, 'ddns')),
      switchMap((records) =>
        this.rg
          .read('getWanList')
          .pipe(
            map((answer) =>
              toDynamicDns(this.ISPList, this.ddnsEditId, records, readWanConnections(answer)),
            ),
          ),
      ),
    );
    this.tasks.loadPage(details, (shown) => (this.DDNSEditDetails = shown));
  }

  editDdnsEntry(): void {
    const details = this.DDNSEditDetails;
    const { DomainName, UserName, Password, ifname } = details;
    for (const [text, name, field] of [
      [DomainName, 'Domain Name', 'domain'],
      [UserName, 'Username', 'user'],
      [Password, 'Password', 'password'],
    ] as const) {
      if (text) continue;
      this.tasks.showErrorDialog(`Error, Please enter ${name}`, field);
      return;
    }
    const failed = 'Failed to save DDNS data';
    if (!ifname) {
      this.tasks.showErrorDialog(failed);
      return;
    }
    const form = {
      act: 'Config',
      ifname,
      enable: details.isEnabled.word,
      provider: details.ISPName,
      domain: DomainName,
      ddnsusername: UserName,
      ddnsuserpswd: Password,
      ddnsswd: '',
    };
    this.tasks.save(this.rg.change('editDdns', form), () => this.getDdnsData(), failed);
  }

  popPage(): void {
    void this.stack.pop();
  }
}
