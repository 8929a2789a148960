import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';

import { OneQuestion } from './one-question';

/** Asks before a change after which the user has to sign in again. */
@Injectable({ providedIn: 'root' })
export class RestartAlert {
  private readonly alerts = inject(AlertController);
  private readonly question = new OneQuestion();

  /** True once the user says OK. */
  confirm(text: { subHeader: string } | { message: string }): Promise<boolean> {
    const create = () =>
      this.alerts.create({
        header: 'Restart App',
        ...text,
        buttons: [
          { text: 'OK', role: 'confirm' },
          { text: 'Cancel', role: 'cancel' },
        ],
      });
    return this.question.ask(create, 'confirm');
  }
}
