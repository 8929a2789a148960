import { Component, inject } from '@angular/core';
import { switchMap } from 'rxjs';

import { SwitchRow } from '../../components/form-field/switch-row.component';
import { PageFrame } from '../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { PHONE } from '../../phone/phone';
import { ApiCandy } from '../../providers/api-candy';
import { ChangeQueue } from '../../providers/change-queue.provider';
import { pageStack } from '../../providers/navigation/page-stack';
import { renewAfterCamera } from '../../providers/sign-in/camera-renewal';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { asRecord, readFailure } from '../../providers/transport/answer';
import { HttpMethod, HttpProvider } from '../../providers/transport/http.provider';
import { fillPath } from '../../providers/transport/request-path';

type Severity = 'No Alert' | 'Info' | 'Emergency';

/** How one device or one rule notifies: not at all, as news or as an emergency. */
@Component({
  selector: 'page-notification-settings',
  template: `
    <page-frame heading="Notification Settings" reads (back)="popPage()">
      <section class="ov-group">
        <switch-row
          label="Push Notifications"
          [(value)]="isPushEnabled"
          (valueChange)="isPushStateChanged()"
        />
        <switch-row
          label="Emergency Notifications"
          [(value)]="isEmergencyEnabled"
          (valueChange)="isEmergencyStateChanged()"
        />
      </section>
    </page-frame>
  `,
  imports: [PageFrame, SwitchRow],
  providers: [ScreenTasks],
})
export class NotificationSettingsPage {
  endPointClientName = '';
  /** "automation" for a rule. */
  page: string | undefined;

  isPushEnabled = false;
  /** Never without the push. */
  isEmergencyEnabled = false;

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly login = inject(LoginProvider);
  private readonly store = inject(PHONE).store;
  private readonly changes = inject(ChangeQueue);
  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();

  private get itemPath(): string | undefined {
    const key = this.page === 'automation' ? 'getAutomationDetails' : 'getDeviceDetails';
    return fillPath(this.apiCandy.getApiUrl(key), '<replacewithendpoint>', this.endPointClientName);
  }

  ionViewDidEnter(): void {
    void renewAfterCamera(this.login, this.store);
    this.getEventSeverity();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  popPage(): void {
    void this.stack.pop();
  }

  getEventSeverity(): void {
    const read = this.http.execute({ relativeUrl: this.itemPath, method: HttpMethod.GET });
    this.tasks.load(
      this.changes.ended(this.itemPath).pipe(switchMap(() => read)),
      (answer) => {
        const severity = severityOf(answer);
        if (severity !== undefined) this.setEventSeverity(severity);
      },
      'Something went wrong. Unable to fetch  the  current settings.',
    );
  }

  setEventSeverity(severity: string): void {
    const level = severity.toUpperCase();
    this.isEmergencyEnabled = level === 'EMERGENCY';
    this.isPushEnabled = this.isEmergencyEnabled || level === 'INFO';
  }

  isPushStateChanged(): void {
    this.isEmergencyEnabled = false;
    this.changeEventSeverity(this.isPushEnabled ? 'Info' : 'No Alert');
  }

  isEmergencyStateChanged(): void {
    this.isPushEnabled = true;
    this.changeEventSeverity(this.isEmergencyEnabled ? 'Emergency' : 'Info');
  }

  /** Stores what the switches say; should that fail, they go back to what is stored. */
  changeEventSeverity(eventSeverity: Severity): void {
    const write = this.http.execute({
      relativeUrl: this.itemPath,
      method: HttpMethod.PUT,
      body: { eventSeverity },
    });
    const change = this.changes.send(this.itemPath, write);
    this.tasks.send(change, undefined, (failure) => {
      this.getEventSeverity();
      const { errorString } = readFailure(failure);
      return typeof errorString === 'string' && errorString
        ? `Unable to change the settings. ${errorString}`
        : 'Something went wrong. Unable to change the settings.';
    });
  }
}

/** Of the item or, where the answer is a list, of its first entry. */
function severityOf(answer: unknown): string | undefined {
  const first: unknown = Array.isArray(answer) ? answer[0] : answer;
  const { eventSeverity } = asRecord(first);
  if (typeof eventSeverity !== 'string') return undefined;
  return eventSeverity === '' && !Array.isArray(answer) ? undefined : eventSeverity;
}
