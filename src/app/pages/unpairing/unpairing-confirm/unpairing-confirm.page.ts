import { Component, type OnInit, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SearchingSignal } from '../../../components/searching-signal/searching-signal.component';
import { Constants } from '../../../providers/constants';
import { ControllerSession } from '../../../providers/devices/controller-session';
import type { LiveEvent } from '../../../providers/live-events/live-event';
import { pageStack } from '../../../providers/navigation/page-stack';
import { PairingProvider } from '../../../providers/devices/pairing.provider';

/** Waits until a Z-Wave device has left the home, whichever it is. */
@Component({
  selector: 'page-unpairing-confirm',
  templateUrl: './unpairing-confirm.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [PageFrame, SearchingSignal],
  providers: [PairingProvider, ControllerSession],
})
export class UnpairingConfirmPage implements OnInit {
  /** Shows on the page below why the search did not begin, or has ended. */
  callback: ((message: string) => Promise<void>) | undefined;

  _unpairingText = 'Initializing';
  _unpairingHelpText = 'Please wait...';
  doneText = '';

  private readonly controller = inject(ControllerSession);
  private readonly stack = pageStack();

  ngOnInit(): void {
    this.startUnPair();
  }

  startUnPair(): void {
    this.controller.start(
      { start: 'zwaveexclusion', idle: 'zwaveidle' },
      {
        open: () => {
          this._unpairingText = 'Searching Devices to Unpair';
          this._unpairingHelpText = 'You may need to press a button on your device to unpair';
          this.doneText = 'final';
        },
        event: (event) => this.processSocketMsg(event),
        failed: (message = Constants.GENERIC_MESSAGE) => void this.showError(message),
      },
    );
  }

  processSocketMsg(event: LiveEvent): void {
    const { eventType, message, data } = event;
    if (eventType === Constants.DEVICE_REMOVED) {
      this.controller.resetToDefault();
      const load = () =>
        import('../unpairing-success/unpairing-success.page').then((m) => m.UnPairingSuccess);
      void this.stack.push(load, { deviceRemoved: event });
    } else if (eventType === Constants.ERROR) {
      this.controller.resetToDefault();
      const load = () =>
        import('../unpairing-failed/unpairing-failed.page').then((m) => m.UnPairingFailed);
      void this.stack.push(load, { msg: message, type: data['errorCode'] });
    }
  }

  async showError(message: string): Promise<void> {
    await this.callback?.(message);
    await this.stack.pop();
  }

  dismiss(): void {
    void this.stack.pop();
  }
}
