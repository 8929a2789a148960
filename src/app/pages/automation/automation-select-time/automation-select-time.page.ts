import { Component, type OnInit, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import { twelveHourText, twoDigits } from '../../../providers/automations/time-of-day';
import { Constants } from '../../../providers/constants';
import { pageStack } from '../../../providers/navigation/page-stack';

/** The time of day at which a rule runs, chosen with the phone's own picker. */
@Component({
  selector: 'page-automation-select-time',
  templateUrl: './automation-select-time.page.html',
  styleUrl: './automation-select-time.page.scss',
  imports: [PageFrame],
})
export class AutomationSelectTimePage implements OnInit {
  selectedTime: string | undefined;

  /** On a 24-hour clock. */
  time: string | undefined;
  _nextDisabledColor: string = Constants.DISABLED_COLOR;

  private readonly _automationProvider = inject(AutomationProvider);
  private readonly stack = pageStack();

  /** The picker takes no hour of one digit, as stored rules have it. */
  get fieldValue(): string {
    return this.time ? this.parts().map(twoDigits).join(Constants.COLON) : '';
  }

  get shownTime(): string {
    const [hh, mm] = this.parts();
    return this.time ? twelveHourText(Number(hh), mm) : '';
  }

  ngOnInit(): void {
    if (!this.selectedTime) return;
    this.time = this.selectedTime;
    this.timeChanged();
  }

  openPicker(field: HTMLInputElement): void {
    // A web view that knows no such call opens it by itself.
    field.showPicker?.();
  }

  timeChanged(): void {
    this._nextDisabledColor = this.time ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  addTime(): void {
    if (!this.time) return;
    const [hh, mm] = this.parts();
    this._automationProvider.addConditionTime({ hh, mm, ss: 0, time: this.time });
    if (this._automationProvider.editMode || this.selectedTime) {
      this._automationProvider.conditionModified = true;
      this._automationProvider.changeDoneColor();
      this.popPage();
    } else {
      this.removeViewAndPopPage();
    }
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** The choice of the trigger, from which a new rule gets here, is done too. */
  removeViewAndPopPage(): void {
    void this.stack.popWithPrevious();
  }

  private parts(): [hh: string, mm: string] {
    const [hh = '', mm = ''] = (this.time ?? '').split(Constants.COLON);
    return [hh, mm];
  }
}
