import { Injectable, inject } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

/** Asks before something is deleted. */
@Injectable()
export class DeletionSheet {
  private readonly actionSheets = inject(ActionSheetController);
  private isOpen = false;

  /** True once the user says "Delete"; further taps meanwhile open no second sheet. */
  async confirm(): Promise<boolean> {
    if (this.isOpen) return false;
    this.isOpen = true;
    try {
      const sheet = await this.actionSheets.create({
        header: 'Confirm Deletion',
        buttons: [
          { text: 'Delete', role: 'destructive' },
          { text: 'Cancel', role: 'cancel' },
        ],
      });
      await sheet.present();
      return (await sheet.onDidDismiss()).role === 'destructive';
    } finally {
      this.isOpen = false;
    }
  }
}
