import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { logFailure } from '../../../providers/transport/log-failure';
import { RGProvider } from '../../../providers/gateway/rg.provider';

/** Reads the gateway's state and shows none of it yet. No screen opens this one. */
@Component({
  selector: 'page-rg',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder"><ion-title>rg</ion-title></ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
})
export class RgPage {
  private readonly rg = inject(RGProvider);
  private readonly destroyed = inject(DestroyRef);

  ionViewWillEnter(): void {
    for (const key of ['getDashboard', 'getCapabilities'] as const) {
      this.rg
        .read(key)
        .pipe(takeUntilDestroyed(this.destroyed))
        .subscribe({ error: (failure: unknown) => logFailure(key, failure) });
    }
  }
}
