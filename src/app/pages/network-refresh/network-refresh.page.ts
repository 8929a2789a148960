import { Component, type OnDestroy } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { pageStack } from '../../providers/navigation/page-stack';

const REFRESH_TIME = 60_000;

/** A refresh takes about this long, whatever its request answers; only then can the user go on. */
@Component({
  selector: 'page-network-refresh',
  templateUrl: 'network-refresh.page.html',
  styleUrl: 'network-refresh.page.scss',
  imports: [IonButtons, IonContent, IonHeader, IonIcon, IonToolbar],
})
export class NetworkRefreshPage implements OnDestroy {
  isTimedOut = false;

  private readonly stack = pageStack();
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** Comes again when the user returns from another tab: the first wait goes on. */
  ionViewDidEnter(): void {
    this.timer ??= setTimeout(() => (this.isTimedOut = true), REFRESH_TIME);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  popPage(): void {
    void this.stack.pop();
  }
}
