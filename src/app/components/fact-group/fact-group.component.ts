import { Component, booleanAttribute, input } from '@angular/core';

/** What is only to be read, in a card of rows: `<fact-group [facts]="[['MAC', address]]" />` */
@Component({
  selector: 'fact-group',
  template: `
    @for (fact of facts(); track $index) {
      @if (stacked()) {
        <div class="rgDetailsDiv fact">
          <small>{{ fact[0] }}</small>{{ fact[1] }}
        </div>
      } @else {
        <div class="rgDetailsDiv">
          <span class="rgMenulabel">{{ fact[0] }}</span>
          <span class="ov-value">{{ fact[1] }}</span>
        </div>
      }
    }
  `,
  host: { class: 'ov-group' },
  styles: `
    :host {
      display: block;
    }
  `,
})
export class FactGroup {
  /** Each with its label; a missing value leaves its place empty. */
  readonly facts = input.required<readonly (readonly [label: string, value: unknown])[]>();
  /** For long values: each stands under its label. */
  readonly stacked = input(false, { transform: booleanAttribute });
}
