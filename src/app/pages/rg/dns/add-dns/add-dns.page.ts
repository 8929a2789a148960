import { Component, inject } from '@angular/core';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { FormField } from '../../../../components/form-field/form-field.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import {
  DOMAIN_TO_DOMAIN,
  type DnsList,
  type DnsMapping,
  type DnsStatus,
  isMapped,
} from '../../../../providers/gateway/dns-mappings';
import { RGValidationProvider } from '../../../../providers/gateway/rg-validation.provider';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';

/** Takes a new mapping, or shows one: the gateway changes none. */
@Component({
  selector: 'page-rg-add-dns',
  templateUrl: './add-dns.page.html',
  imports: [FactGroup, FormField, PageFrame, SaveButton],
  providers: [ScreenTasks],
})
export class DNSAddPage {
  list: DnsList = DOMAIN_TO_DOMAIN;
  /** The mapping to show. */
  domainData: DnsMapping | undefined;
  /** What the gateway holds already. */
  dnsGroups: DnsStatus = {};
  editMode = false;
  readonly postData = { name: '', target: '' };

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly validation = inject(RGValidationProvider);

  addDomainEntry(): void {
    const { list, postData, tasks } = this;
    const { name, target } = postData;
    const verdict = list.check(name, target);
    if (verdict !== true) {
      const isNameValid = this.validation.isValidDomain(name);
      tasks.showErrorDialog(verdict, isNameValid ? 'target' : 'name');
      return;
    }
    if (isMapped(list, postData, this.dnsGroups[list.member])) {
      tasks.showErrorDialog('Entry already exists', 'name');
      return;
    }
    const [nameField, targetField] = list.fields;
    const form = { act: 'Add', [nameField]: name, [targetField]: target };
    tasks.save(
      this.rg.change(list.url, form),
      () => this.stack.pop(),
      'Failed to create the DNS Entry',
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
