import { Component, Input } from '@angular/core';

/** The screen that shows the banner closes it, on a tap anywhere on this element. */
@Component({
  selector: 'error-comp',
  template: `
    <div class="generic-message generic-message--error" role="alert">
      <div class="msg">{{ errorMessage }}</div>
      <button type="button" class="action action--done" aria-label="Close">X</button>
    </div>
  `,
})
export class ErrorComp {
  @Input() errorMessage: string | undefined;
}
