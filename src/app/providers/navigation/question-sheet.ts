import { Injectable, inject } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

/** Asks at the foot of the screen before something is done. */
@Injectable({ providedIn: 'root' })
export class QuestionSheet {
  private readonly actionSheets = inject(ActionSheetController);
  private isOpen = false;

  /** True once the user says yes; further taps meanwhile open no second sheet. */
  async ask(header: string | undefined, yes: string, role = 'confirm'): Promise<boolean> {
    if (this.isOpen) return false;
    this.isOpen = true;
    try {
      const sheet = await this.actionSheets.create({
        header,
        // Without a title, the sheet is named by what it offers.
        htmlAttributes: header ? undefined : { 'aria-label': yes },
        buttons: [
          { text: yes, role },
          { text: 'Cancel', role: 'cancel' },
        ],
      });
      await sheet.present();
      return (await sheet.onDidDismiss()).role === role;
    } finally {
      this.isOpen = false;
    }
  }
}
