import { Component, type OnDestroy, type OnInit, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { catchError, of } from 'rxjs';

import { AddRow } from '../../../components/add-row/add-row.component';
import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { SentenceRow } from '../../../components/sentence-row/sentence-row.component';
import { SingleTap } from '../../../components/single-tap/single-tap.directive';
import {
  AutomationDescriptionProvider,
  shownSentence,
} from '../../../providers/automations/automation-description.provider';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import {
  type Rule,
  type SelectedCommand,
  type SelectedCondition,
  type SelectedTime,
  type Weekday,
  isSensorRule,
  setEnabled,
} from '../../../providers/automations/rule';
import { RuleRefill } from '../../../providers/automations/rule-refill';
import { Constants } from '../../../providers/constants';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { NAME_LENGTH, nameError } from '../../../providers/name-rule';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { Room } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { failedWriteText } from '../../../providers/transport/failure-text';
import { isAutomationLimitReached } from '../../../providers/transport/limit-reached';
import {
  isUnwell,
  updateDeviceWithSelectedCommand,
  updateDeviceWithSelectedCondition,
} from './selected-device';

const load = {
  chooseCondition: () =>
    import('../automation-choose-condition/automation-choose-condition.page').then(
      (m) => m.AutomationChooseConditionPage,
    ),
  selectDevice: () =>
    import('../automation-select-device/automation-select-device.page').then(
      (m) => m.AutomationSelectDevicePage,
    ),
  selectTime: () =>
    import('../automation-select-time/automation-select-time.page').then(
      (m) => m.AutomationSelectTimePage,
    ),
  selectDays: () =>
    import('../automation-day-select/automation-day-select.page').then(
      (m) => m.AutomationDaySelectPage,
    ),
  deviceValue: () =>
    import('../automation-device-value/automation-device-value.page').then(
      (m) => m.AutomationDeviceValuePage,
    ),
  deviceCommand: () =>
    import('../../device/device-detail-automation/device-detail-automation.page').then(
      (m) => m.AutomationDeviceDetailPage,
    ),
  ruleCommand: () =>
    import('../automation-view/automation-view.page').then((m) => m.AutomationViewPage),
};

/**
 * The rule editor: it shows the draft that `AutomationProvider` holds, leads to the steps that
 * write into it, and saves it. The draft ends with this page.
 */
@Component({
  selector: 'page-automation-creation',
  templateUrl: './automation-creation.page.html',
  styleUrl: './automation-creation.page.scss',
  imports: [AddRow, IonIcon, NameInput, PageFrame, SentenceRow, SingleTap],
  providers: [ScreenTasks],
})
export class AutomationCreationPage implements OnInit, OnDestroy {
  automationName: string | undefined;
  /** Changes a stored rule. */
  editMode = false;
  automationData: Rule | undefined;

  _pageTitle = 'New Automation';

  readonly rule = inject(AutomationProvider);
  readonly tasks = inject(ScreenTasks);
  readonly timeIcon = Constants.TIME_ICON;
  readonly calendarIcon = Constants.CALENDAR_ICON;
  readonly shownSentence = shownSentence;

  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly descriptions = inject(AutomationDescriptionProvider);
  private readonly stack = pageStack();

  /** What the name check last saw: text can also come without a key. */
  private judgedName: string | undefined;

  ngOnInit(): void {
    this.rule.clearData();
    this.rule.editMode = this.editMode;
    if (this.automationData) this.fillAutomationData(this.automationData);
    else this.rule.automationName = this.automationName;
  }

  ionViewDidEnter(): void {
    this.rule.dropOtherKind();
    this.rule.changeDoneColor();
  }

  ngOnDestroy(): void {
    this.rule.clearData();
    this.rule.editMode = false;
  }

  /** The rooms are all that has to be read: the pages before this one have brought the rest. */
  fillAutomationData(stored: Rule): void {
    this._pageTitle = 'Edit Automation';
    this.rule.automationName = this.judgedName = stored.name;
    const rooms = this.rooms.getAll().pipe(
      catchError(() => {
        this.tasks.showErrorDialog('Room data not available');
        return of<Room[]>([]);
      }),
    );
    this.tasks.load(rooms, (_roomsData) => {
      const home = {
        devices: this.devices.allDevices,
        rooms: _roomsData,
        scenes: this.scenes.allScenes,
        rules: this.rule.allAutomations,
      };
      new RuleRefill(this.rule, stored, home, this.descriptions).toFillInfo();
    });
  }

  onKey(): void {
    this.judgedName = this.rule.automationName;
    const name = this.rule.automationName?.trim() ?? '';
    const isLongEnough = name.length >= NAME_LENGTH.min;
    if (!this.editMode) {
      this.rule.nextDisabledColor = isLongEnough
        ? Constants.ENABLED_COLOR
        : Constants.DISABLED_COLOR;
      return;
    }
    const error = nameError(name, '');
    if (error) {
      this.tasks.showErrorDialog(error, 'name');
      this.rule.nameModified = false;
      this.rule.nextDisabledColor = Constants.DISABLED_COLOR;
      return;
    }
    this.tasks.messageDone();
    this.rule.nameModified = isLongEnough && name !== this.automationData?.name.trim();
    this.rule.changeDoneColor();
  }

  /** DONE */
  createAutomation(): void {
    if (this.tasks._showLoader || this.tasks.saving) return;
    if (this.editMode) this.saveChanges();
    else this.saveNewRule();
  }

  // The steps

  /** A stored rule keeps its kind; a new one first chooses between time and sensor. */
  gotoChooseCondition(removePreviousView: boolean): void {
    const { rule } = this;
    if (this.editMode && !this.isSensorRule()) {
      void this.stack.push(load.selectTime);
    } else if (this.editMode || rule.selectedConditions_Device_When.length > 0) {
      rule.removePreviousView = !this.editMode && removePreviousView;
      void this.stack.push(load.selectDevice, { type: Constants.WHEN });
    } else {
      rule.removePreviousView = removePreviousView;
      void this.stack.push(load.chooseCondition);
    }
  }

  gotoChooseAction(): void {
    void this.stack.push(load.selectDevice, {
      type: Constants.DO,
      ...(this.editMode && {
        editAutomation: true,
        automationId: this.automationData?.endpointclientname,
      }),
    });
  }

  /** Devices can be narrowed down by one more condition each, a time by its days. */
  butOnly(): void {
    const triggers = this.rule.selectedConditions_Device_When.length;
    if (triggers === 1) {
      void this.stack.push(load.selectDevice, { type: Constants.BUT_ONLY });
    } else if (triggers === 0 && this.rule.selectedConditions_Time.length > 0) {
      void this.stack.push(load.selectDays);
    }
  }

  enableOrDisableButOnly(): boolean {
    return (
      this.rule.selectedConditions_Device_When.length === 1 ||
      this.rule.selectedConditions_Time.length > 0
    );
  }

  gotoTimeAndFillData({ time24 }: SelectedTime): void {
    void this.stack.push(load.selectTime, { selectedTime: time24 });
  }

  gotoDaysAndFillData(selectedDays: Weekday[]): void {
    void this.stack.push(load.selectDays, { selectedDays });
  }

  gotoDeviceDetailAndFillData(
    ...[entry, kind]: [SelectedCondition, 'WHEN' | 'BUT ONLY'] | [SelectedCommand, 'DO']
  ): void {
    if (kind !== Constants.DO) {
      const deviceData = updateDeviceWithSelectedCondition(this.devices.allDevices, entry, kind);
      if (deviceData) void this.stack.push(load.deviceValue, { deviceData, conditionData: entry });
      else this.explain(entry);
    } else if (entry.commandType === 0) {
      const deviceData = updateDeviceWithSelectedCommand(this.devices.allDevices, entry);
      const commandData = [{ ...entry, commandType: entry.commandType }];
      if (deviceData) void this.stack.push(load.deviceCommand, { deviceData, commandData });
      else this.explain(entry);
    } else if (entry.commandType === 2) {
      this.gotoRuleCommand(entry);
    }
  }

  // What the rows' marks take out

  removeCondition(condition?: SelectedCondition): void {
    if (condition) this.rule.removeDeviceCondition(condition);
    else this.rule.removeTime();
  }

  removeConditionButOnly(condition: SelectedCondition): void {
    this.rule.removeDeviceCondition(condition);
  }

  removeCommand(): void {
    this.rule.removeCommand(this.automationData);
  }

  removeDays(): void {
    this.rule.removeDays();
  }

  // The way out

  /** CANCEL: back to the stored rule, or past the name of the new one to the list. */
  popPage(): void {
    void (this.editMode ? this.stack.pop() : this.stack.popWithPrevious());
  }

  /** The new rule's name, or the rule as it was, is done too. */
  removeViewAndPopPage(): Promise<void> {
    return this.stack.finish(1);
  }

  private saveNewRule(): void {
    if (!this.rule.validAutomation()) {
      this.rule.refuse();
      return;
    }
    this.tasks.save(
      this.rule.createAutomation(),
      () => this.removeViewAndPopPage(),
      (failure) =>
        isAutomationLimitReached(failure)
          ? Constants.MAX_LIMIT_REACHED
          : failedWriteText('Automation creation failed, ', failure),
    );
  }

  private saveChanges(): void {
    if (this.rule.automationName !== this.judgedName) {
      this.onKey();
      // What is wrong with it can be read first; another tap saves the rest.
      if (this.tasks._errorField === 'name') return;
    }
    if (!this.automationData || !this.rule.validAutomationEditMode()) {
      this.rule.refuse();
      return;
    }
    this.tasks.save(
      this.rule.updateAutomation(this.automationData),
      () => this.removeViewAndPopPage(),
      (failure) => failedWriteText('Automation update failed, ', failure),
    );
  }

  private isSensorRule(): boolean {
    return this.automationData !== undefined && isSensorRule(this.automationData);
  }

  /** The switch on the rule's page says what the command does, and must not switch the rule. */
  private gotoRuleCommand({ uid, memberValue, commandUid }: SelectedCommand): void {
    const stored = this.rule.allAutomations.find((rule) => rule.endpointclientname === uid);
    if (!stored) return;
    const automation = { ...stored };
    setEnabled(automation, String(memberValue) === Constants.TRUE ? 1 : 0);
    void this.stack.push(load.ruleCommand, {
      selectMode: true,
      automation,
      editMode: true,
      commandUid,
    });
  }

  /** Of a device that is offline or gone, the row says nothing. */
  private explain(entry: SelectedCondition | SelectedCommand): void {
    if (isUnwell(this.devices.allDevices, entry)) {
      this.tasks.showErrorDialog('Device is in Sleeping/Error state. Unable to edit.');
    }
  }
}
