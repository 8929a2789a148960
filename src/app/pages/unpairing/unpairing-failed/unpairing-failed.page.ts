import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { TranslatePipe } from '../../../pipes/translate.pipe';
import { pageStack } from '../../../providers/navigation/page-stack';

/** No device has left: another try, or back to the first page. */
@Component({
  selector: 'page-unpairing-failed',
  templateUrl: './unpairing-failed.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [IonButton, IonIcon, PageFrame, TranslatePipe],
})
export class UnPairingFailed implements OnInit {
  msg: string | undefined;
  type: unknown;

  _msg = '';
  /** The one failure that the controller explains to people. */
  _controllerBusy = false;

  private readonly stack = pageStack();

  ngOnInit(): void {
    this._msg = this.msg ?? '';
    this._controllerBusy = this._msg.toUpperCase() === 'CONTROLLER IS BUSY';
  }

  UnPair(): void {
    const load = () =>
      import('../unpairing-confirm/unpairing-confirm.page').then((m) => m.UnpairingConfirmPage);
    void this.stack.push(load);
  }

  dismiss(): void {
    void this.stack.popToRoot();
  }
}
