import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { EmptyState } from '../../../components/empty-state/empty-state.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { SingleTap } from '../../../components/single-tap/single-tap.directive';
import { SlidingRows } from '../../../components/sliding-rows/sliding-rows.component';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import { type Rule, isEnabled, setEnabled } from '../../../providers/automations/rule';
import { Constants } from '../../../providers/constants';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';

/** Every rule of the home; a slide switches it, a tap opens it. */
@Component({
  selector: 'page-automation-list',
  templateUrl: './automation-list.page.html',
  imports: [EmptyState, IonButton, IonIcon, PageFrame, SingleTap, SlidingRows],
  providers: [ScreenTasks],
})
export class AutomationListPage {
  automationsObj: Rule[] = [];

  readonly tasks = inject(ScreenTasks);
  readonly icon = Constants.AUTOMATION_ICON;
  private readonly automations = inject(AutomationProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly stack = pageStack();

  constructor() {
    this.tasks.rereadOn(this.automations.changed, () => this.loadAutomations({ quiet: true }));
  }

  get isAdmin(): boolean {
    return this.loginData.isIotAdmin;
  }

  ionViewWillEnter(): void {
    // The rule's own page may have switched it.
    for (const rule of this.automationsObj) {
      if (rule.listCssClass !== Constants.STATUS_CSS_ANIMATE) showState(rule);
    }
    this.loadAutomations();
  }

  /** The rows of the last read stay until the new ones are there. */
  loadAutomations(manner = {}): void {
    const show = (rules: Rule[]) => {
      rules.forEach(showState);
      this.automations.allAutomations = this.automationsObj = rules;
    };
    this.tasks.endReads();
    this.tasks.load(this.automations.getAllAutomations(), show, undefined, manner);
  }

  /** The row is pending until the answer, and after a failure until the rules are read again. */
  onButtonClick(rule: Rule, rows: SlidingRows): void {
    rows.close();
    rule.listCssClass = Constants.STATUS_CSS_ANIMATE;
    const enable = isEnabled(rule) ? 0 : 1;
    const done = () => {
      setEnabled(rule, enable);
      showState(rule);
    };
    const change = this.automations.automationChangeState(rule, enable);
    this.tasks.send(change, done, undefined, { quiet: true });
  }

  /** In a word what the colour of the picture says. */
  stateOf(rule: Rule): string {
    const enabled = isEnabled(rule);
    if (enabled === undefined) return '';
    return enabled ? 'Enabled' : 'Disabled';
  }

  viewAutomation(automation: Rule): void {
    if (!this.isAdmin) return;
    const load = () =>
      import('../automation-view/automation-view.page').then((m) => m.AutomationViewPage);
    void this.stack.push(load, { automation });
  }

  loadAutomationNamePage(): void {
    void this.stack.push(() =>
      import('../automation-name/automation-name.page').then((m) => m.AutomationNamePage),
    );
  }
}

/** The button names the state that a tap leads to. */
function showState(rule: Rule): void {
  const enabled = isEnabled(rule);
  if (enabled === undefined) return;
  rule.listCssClass = enabled ? Constants.STATUS_CSS_ON : Constants.STATUS_CSS_OFF;
  rule.buttonDisplayStatusText = enabled ? Constants.STATUS_TEXT_OFF : Constants.STATUS_TEXT_ON;
  rule.buttonDisplayStatusCss = enabled
    ? Constants.STATUS_DISPLAY_CSS_OFF
    : Constants.STATUS_DISPLAY_CSS_ON;
}
