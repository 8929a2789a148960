import { Component, type OnInit, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { pageStack } from '../../providers/navigation/page-stack';
import { pageTabBar } from '../../providers/navigation/page-tab-bar';

/** The first step of adding a device: the way in which it connects. */
@Component({
  selector: 'page-pair-mode-selection',
  templateUrl: './pair-mode-selection.page.html',
  styleUrl: './pair-mode-selection.page.scss',
  imports: [IonIcon, PageFrame],
  providers: [ScreenTasks],
})
export class PairModeSelectionPage implements OnInit {
  readonly modes = [
    { name: 'Zigbee', picture: 'assets/img/zigbee-icon.png' },
    { name: 'Z-Wave', picture: 'assets/img/zewave-icon.png' },
    { name: 'WiFi-Camera', picture: 'assets/img/wifi-logo.png' },
  ];

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();

  /** The pages that pair lie above this one and do as it does. */
  ngOnInit(): void {
    this.tabBar.hideTabBar();
  }

  startPair(devicetype: string): void {
    const load = () => import('../pairing/pairing.page').then((m) => m.PairingPage);
    void this.stack.push(load, { devicetype, callback: this.pagePopCallback });
  }

  readonly pagePopCallback = async (message: string): Promise<void> => {
    this.tasks.showErrorDialog(message);
  };

  popPage(): void {
    void this.stack.pop();
  }
}
