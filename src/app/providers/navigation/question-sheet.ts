import { Injectable, inject } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

import { OneQuestion } from './one-question';

/** Asks at the foot of the screen before something is done. */
@Injectable({ providedIn: 'root' })
export class QuestionSheet {
  private readonly actionSheets = inject(ActionSheetController);
  private readonly question = new OneQuestion();

  /** True once the user says yes. */
  ask(header: string | undefined, yes: string, role = 'confirm'): Promise<boolean> {
    const create = () =>
      this.actionSheets.create({
        header,
        // Without a title, the sheet is named by what it offers.
        htmlAttributes: header ? undefined : { 'aria-label': yes },
        buttons: [
          { text: yes, role },
          { text: 'Cancel', role: 'cancel' },
        ],
      });
    return this.question.ask(create, role);
  }
}
