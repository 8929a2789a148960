import { Component } from '@angular/core';

/** A disc that sends out rings, while the app waits for a device. */
@Component({
  selector: 'searching-signal',
  template: `
    <svg viewBox="-50 -50 100 100" aria-hidden="true">
      <circle class="ring" r="25" />
      <circle class="disc" r="25" />
    </svg>
  `,
  styleUrl: './searching-signal.component.scss',
})
export class SearchingSignal {}
