/*
 * Asks for a new rule's name and opens the editor with it. Each key runs onKey, which reports a
 * name error and sets both the validity flag and the button's colour; createAutomation tests the
 * flag and the length before it pushes the editor.
 */
import { Component, inject } from '@angular/core';

import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { Constants } from '../../../providers/constants';
import { hasNameLength, nameError } from '../../../providers/name-rule';
import { pageStack } from '../../../providers/navigation/page-stack';

/** The first step to a new rule. It stays below the editor, which takes it along when it closes. */
@Component({
  selector: 'page-automation-name',
  templateUrl: './automation-name.page.html',
  imports: [NameInput, PageFrame],
  providers: [ScreenTasks],
})
export class AutomationNamePage {
  _automationName = '';
  _nextDisabledColor: string = Constants.DISABLED_COLOR;
  /** As the last key left it: pasted text is not looked at. */
  _isValidName = true;

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();

  onKey(): void {
    const name = this._automationName;
    const error = nameError(name, 'Automation Name cannot be more than 16 characters.');
    this.tasks.showErrorDialog(error, 'name');
    // Only a forbidden character clears the flag; a wrong length is left to hasNameLength, so both
    // have to pass before the button is coloured as enabled.
    this._isValidName = error !== Constants.INVALID_CHAR_ERROR_MSG;
    this._nextDisabledColor =
      this._isValidName && hasNameLength(name) ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  createAutomation(): void {
    // The colour does not hold back a call, so the conditions are tested here too.
    if (!this._isValidName || !hasNameLength(this._automationName)) return;
    // The editor's code is imported only when the stack asks for it.
    const load = () =>
      import('../automation-creation/automation-creation.page').then(
        (m) => m.AutomationCreationPage,
      );
    void this.stack.push(load, { automationName: this._automationName });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
