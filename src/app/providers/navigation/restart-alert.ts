import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';

/** Asks before a change after which the user has to sign in again. */
@Injectable({ providedIn: 'root' })
export class RestartAlert {
  private readonly alerts = inject(AlertController);
  private isOpen = false;

  /** True once the user says OK; further taps meanwhile open no second alert. */
  async confirm(text: { subHeader: string } | { message: string }): Promise<boolean> {
    if (this.isOpen) return false;
    this.isOpen = true;
    try {
      const alert = await this.alerts.create({
        header: 'Restart App',
        ...text,
        buttons: [
          { text: 'OK', role: 'confirm' },
          { text: 'Cancel', role: 'cancel' },
        ],
      });
      await alert.present();
      return (await alert.onDidDismiss()).role === 'confirm';
    } finally {
      this.isOpen = false;
    }
  }
}
