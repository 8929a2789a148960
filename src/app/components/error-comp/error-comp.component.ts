import { Component, Input } from '@angular/core';

import { MessageBanner } from '../message-banner/message-banner.component';

/** The screen that shows the banner closes it, on a tap anywhere on this element. */
@Component({
  selector: 'error-comp',
  template: `<div message-banner [message]="errorMessage ?? ''"></div>`,
  imports: [MessageBanner],
})
export class ErrorComp {
  @Input() errorMessage: string | undefined;
}
