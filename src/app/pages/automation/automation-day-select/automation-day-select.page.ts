/*
 * Lets the user pick weekdays for a rule and hands them to AutomationProvider. ngOnInit builds a
 * row for each weekday from selectedDays and selectDay flips one; both then call enableNext, so
 * that the button's colour follows the rows. The choice stays on the page until addDays stores it,
 * so leaving through popPage alone keeps the provider's selectedDays as they were.
 */
import { Component, type OnInit, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import type { Weekday } from '../../../providers/automations/rule';
import { Constants } from '../../../providers/constants';
import { pageStack } from '../../../providers/navigation/page-stack';

interface Day {
  day: string;
  value: Weekday;
  name: string;
  selected: boolean;
  css: string;
}

const WEEK: readonly (readonly [Weekday, string])[] = [
  ['sun', 'Sunday'],
  ['mon', 'Monday'],
  ['tue', 'Tuesday'],
  ['wed', 'Wednesday'],
  ['thu', 'Thursday'],
  ['fri', 'Friday'],
  ['sat', 'Saturday'],
];

/** The only days on which a timed rule runs. */
@Component({
  selector: 'page-automation-day-select',
  templateUrl: './automation-day-select.page.html',
  styleUrl: './automation-day-select.page.scss',
  imports: [PageFrame],
})
export class AutomationDaySelectPage implements OnInit {
  selectedDays: readonly Weekday[] | undefined;

  days: Day[] = [];
  readonly cssNonSelected = 'days-label';
  readonly cssSelected = 'days-label days-selected';
  _nextDisabledColor: string = Constants.DISABLED_COLOR;

  private readonly _automationProvider = inject(AutomationProvider);
  private readonly stack = pageStack();

  ngOnInit(): void {
    // With selectedDays ['mon'], Monday gets day 'M', selected true and cssSelected. Without
    // selectedDays no row is selected.
    this.days = WEEK.map(([value, name]) => {
      const selected = this.selectedDays?.includes(value) ?? false;
      return { day: name.charAt(0), value, name, selected, css: this.cssOf(selected) };
    });
    this.enableNext();
  }

  selectDay(day: Day): void {
    day.selected = !day.selected;
    day.css = this.cssOf(day.selected);
    this.enableNext();
  }

  enableNext(): void {
    this._nextDisabledColor = this.days.some((day) => day.selected)
      ? Constants.ENABLED_COLOR
      : Constants.DISABLED_COLOR;
  }

  addDays(): void {
    const chosen = this.days.filter((day) => day.selected).map((day) => day.value);
    // The colour is only a sign, so an empty choice is turned away here and the page stays open.
    if (!chosen.length) return;
    // The days keep the order of WEEK, not that of the taps. They and the flag are set before
    // popPage, which calls changeDoneColor.
    this._automationProvider.selectedDays = chosen;
    this._automationProvider.conditionModified = true;
    this.popPage();
  }

  popPage(): void {
    this._automationProvider.changeDoneColor();
    void this.stack.pop();
  }

  private cssOf(selected: boolean): string {
    return selected ? this.cssSelected : this.cssNonSelected;
  }
}
