import {
  Component,
  EventEmitter,
  Input,
  type OnInit,
  Output,
  ViewChild,
  booleanAttribute,
  inject,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { CustomSpinner } from '../custom-spinner/custom-spinner.component';
import { ErrorComp } from '../error-comp/error-comp.component';
import { MessageBanner } from '../message-banner/message-banner.component';
import { ScreenTasks } from './screen-tasks';

/**
 * A page's back arrow and title around its own rows, with its spinner and its banner: those of
 * `ScreenTasks`, where the page provides them, or what it binds. A control marked `headerButton`
 * goes to the right end of the header, a `pageFoot` under the content.
 */
@Component({
  selector: 'page-frame',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder toolbar">
        @if (!root) {
          <ion-buttons slot="start" class="left-header-btn">
            @if (cancel) {
              <button
                type="button"
                class="ov-text-button left-header-btn-inner"
                (click)="back.emit()"
              >
                CANCEL
              </button>
            } @else {
              <ion-button aria-label="Back" (click)="back.emit()">
                <ion-icon slot="icon-only" name="ios-arrow-back" aria-hidden="true" />
              </ion-button>
            }
          </ion-buttons>
        }
        <ion-title [class.ov-root-title]="root">
          <h1>{{ heading }}</h1>
        </ion-title>
        <ion-buttons slot="end" class="right-header-btn">
          <ng-content select="[headerButton]" />
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    @if (tasks) {
      <div class="said" role="status">{{ tasks._saved ? 'Saved' : '' }}</div>
    }
    <ion-content>
      <div class="loaderDiv" [hidden]="!(loading || tasks?._showLoader)"><custom-spinner /></div>
      <ng-content />
    </ion-content>
    <ng-content select="[pageFoot]" />
    @if (message || tasks?._errorMsg; as text) {
      @if (tapCloses) {
        <error-comp [errorMessage]="text" (click)="closeMessage()" />
      } @else {
        <div message-banner [message]="text" [close]="closeText" (done)="closeMessage()"></div>
      }
    }
  `,
  // The framework slides what it knows as a page.
  host: { class: 'ion-page', '[class.unread]': 'tasks?.unread' },
  styles: `
    ion-content {
      --padding-start: var(--ov-aside);
      --padding-end: var(--ov-aside);
      --padding-top: var(--ov-2);
      --padding-bottom: var(--ov-foot);
    }

    /* For a screen reader: others see it on the control. */
    .said {
      position: absolute;
      width: 1px;
      height: 1px;
      overflow: hidden;
    }
  `,
  imports: [
    CustomSpinner,
    ErrorComp,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
    MessageBanner,
  ],
})
export class PageFrame implements OnInit {
  @Input({ required: true }) heading = '';
  /** A tab's first page, which leads nowhere back. */
  @Input({ transform: booleanAttribute }) root = false;
  /** Leaving drops what was entered: the way back says so. */
  @Input({ transform: booleanAttribute }) cancel = false;
  /**
   * Shows values that it reads first: until then their labels stand alone, and nothing says that a
   * list is empty.
   */
  @Input({ transform: booleanAttribute }) reads = false;
  @Input() loading = false;
  /** The banner's text; there is no banner without one. */
  @Input() message: string | false = '';
  @Input() closeText = 'X';
  /** The banner goes on a tap anywhere on it. */
  @Input({ transform: booleanAttribute }) tapCloses = false;
  @Output() readonly back = new EventEmitter<void>();
  @Output() readonly messageDone = new EventEmitter<void>();

  @ViewChild(IonContent) private content!: IonContent;

  readonly tasks = inject(ScreenTasks, { optional: true });

  ngOnInit(): void {
    if (this.tasks && this.reads) this.tasks.unread = true;
  }

  closeMessage(): void {
    this.tasks?.messageDone();
    this.messageDone.emit();
  }

  scrollToTop(): void {
    void this.content.scrollToTop();
  }
}
