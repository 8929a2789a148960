import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** A row that leads on: `<button menuRow label="Firewall" (click)="…"></button>` */
@Component({
  selector: 'button[menuRow]',
  template: `
    @if (icon) {
      <span class="ov-lead"><ion-icon [name]="icon" aria-hidden="true" /></span>
    }
    <span class="ov-told">
      <span class="rgMenulabel">
        {{ label }}
        @if (hint !== undefined) {
          <span class="rgMenuHint">{{ hint }}</span>
        }
      </span>
      @if (value !== undefined) {
        <span class="ov-value">{{ value }}</span>
      }
    </span>
    <ion-icon name="chevron-right" aria-hidden="true" />
  `,
  styles: `
    .ov-lead {
      font-size: 22px;
    }

    /* Keeps its line while a state is still unknown. */
    .rgMenuHint {
      min-height: 1.35em;
    }
  `,
  host: { type: 'button', class: 'rgDetailsDiv' },
  imports: [IonIcon],
})
export class MenuRow {
  @Input({ required: true }) label = '';
  @Input() hint: string | undefined;
  @Input() value: string | undefined;
  @Input() icon: string | undefined;
}
