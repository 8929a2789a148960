import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { TranslatePipe } from '../../../pipes/translate.pipe';
import { pageStack } from '../../../providers/navigation/page-stack';

/** The code with which the controller says that it has other things to do. */
const CONTROLLER_BUSY = 10014;

/** No device has joined: another try, help, or back to the first page. */
@Component({
  selector: 'page-device-not-found',
  templateUrl: './device-not-found.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [IonButton, IonIcon, PageFrame, TranslatePipe],
})
export class DeviceNotFoundPage implements OnInit {
  msg: string | undefined;
  type: unknown;

  _msg = '';
  _controllerBusy = false;

  private readonly stack = pageStack();

  ngOnInit(): void {
    this._msg = this.msg ?? '';
    this._controllerBusy = this.type === CONTROLLER_BUSY;
  }

  GoToRootPage(): void {
    void this.stack.popToRoot();
  }

  Pair(): void {
    const load = () =>
      import('../../pair-mode-selection/pair-mode-selection.page').then(
        (m) => m.PairModeSelectionPage,
      );
    void this.stack.push(load);
  }

  goNextPage(): void {
    void this.stack.push(() =>
      import('../device-faq/device-faq.page').then((m) => m.DeviceFaqPage),
    );
  }
}
