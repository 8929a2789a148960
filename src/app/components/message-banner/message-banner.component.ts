import { Component, input, output } from '@angular/core';

/**
 * The message under a page's content, with its close mark. The page builds it only while it has a
 * message: `<div message-banner [message]="_errorMsg" (done)="messageDone()"></div>`.
 */
@Component({
  selector: '[message-banner]',
  template: `
    <div class="msg">{{ message() }}</div>
    <button
      type="button"
      class="action action--done"
      [attr.aria-label]="close() === 'X' ? 'Close' : null"
      (click)="done.emit()"
    >
      {{ close() }}
    </button>
  `,
  host: { class: 'generic-message generic-message--error', role: 'alert' },
})
export class MessageBanner {
  readonly message = input<string>('');
  readonly close = input('X');
  readonly done = output();
}
