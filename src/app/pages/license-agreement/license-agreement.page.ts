import { Component, inject } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { PHONE } from '../../phone/phone';
import { pageStack } from '../../providers/navigation/page-stack';
import { androidAgreement, appleAgreement } from './agreement';

@Component({
  selector: 'page-license-agreement',
  templateUrl: 'license-agreement.page.html',
  styleUrl: 'license-agreement.page.scss',
  imports: [PageFrame],
})
export class LicenseAgreementPage {
  private readonly stack = pageStack();
  private readonly isAndroid = inject(PHONE).platform.kind === 'android';

  readonly versions = [
    { style: 'androidEula', hidden: !this.isAndroid, paragraphs: androidAgreement },
    { style: 'appleEula', hidden: this.isAndroid, paragraphs: appleAgreement },
  ];

  readonly styles = {
    heading: 'eulaTextHeading',
    section: 'eulaTextHeading eulaTextHeading2 eulaText',
    text: 'eulaText',
    list: 'eulaTextList',
    divider: 'item item-divider eula',
  };

  popPage(): void {
    void this.stack.pop();
  }
}
