import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { ScreenTasks } from '../page-frame/screen-tasks';

/**
 * What a list says once the page has read that it is empty, with the way to its first entry where the user can add one:
 * `<empty-state icon="ovHome" heading="No Rooms Yet" action="ADD ROOM" (act)="…">Add rooms …`
 */
@Component({
  selector: 'empty-state',
  template: `
    @if (!tasks?.unread) {
      <section class="ov-empty paring-help-text-div paring-help-text-div--make-flex">
        <div class="no-items-alignment">
          <span class="ov-lead"><ion-icon [name]="icon" aria-hidden="true" /></span>
          <h2 class="paring-help-text-title">{{ heading }}</h2>
          <p class="paring-help-text"><ng-content /></p>
          @if (action) {
            <ion-button class="ov-btn" fill="outline" color="odark" (click)="act.emit()">
              {{ action }}
            </ion-button>
          }
        </div>
      </section>
    }
  `,
  styleUrl: './empty-state.component.scss',
  imports: [IonButton, IonIcon],
})
export class EmptyState {
  @Input({ required: true }) icon = '';
  @Input({ required: true }) heading = '';
  @Input() action = '';
  @Output() readonly act = new EventEmitter<void>();

  readonly tasks = inject(ScreenTasks, { optional: true });
}
