import { Injectable, inject } from '@angular/core';

import { QuestionSheet } from './question-sheet';

/** Asks before something is deleted. */
@Injectable({ providedIn: 'root' })
export class DeletionSheet {
  private readonly questions = inject(QuestionSheet);

  confirm(): Promise<boolean> {
    return this.questions.ask('Confirm Deletion', 'Delete', 'destructive');
  }
}
