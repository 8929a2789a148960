import { Component, type OnDestroy, inject } from '@angular/core';
import { map } from 'rxjs';

import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { FormField } from '../../../components/form-field/form-field.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { Constants } from '../../../providers/constants';
import type { FormFault, Option } from '../../../providers/gateway/gateway-records';
import { GatewaySwitch, isOn } from '../../../providers/gateway/gateway-switch';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import {
  checkDomain,
  isValidInterval,
  isValidIpAddress,
} from '../../../providers/gateway/time-server-rules';
import { pageStack } from '../../../providers/navigation/page-stack';
import { readRecord, readText } from '../../../providers/transport/answer';
import { SETTINGS } from '../../../settings';
import { TIME_ZONES } from './time-zones';

/** The answer of `sntp_status_app.cgi`, as far as it tells something. */
type NtpStatus = Partial<Record<(typeof MEMBERS)[number], string>> & { Enable: unknown };

const MEMBERS = [
  'day',
  'month',
  'year',
  'hour',
  'min',
  'sec',
  'NTPServer1',
  'NTPServer2',
  'NTPServer3',
  'X_CT_COM_NTPSyncInterval',
  'LocalTimeZone',
  'LocalTimeZoneName',
] as const;

/** The server is the one that the user names. */
const CUSTOM = '0';
const SAVE_ERROR = 'Failed to save NTP details';

/** Where the gateway takes its time from, and what time it has. */
@Component({
  selector: 'page-rg-ntp',
  templateUrl: './ntp.page.html',
  imports: [ChoiceRow, FormField, PageFrame, SaveButton, SwitchRow],
  providers: [ScreenTasks],
})
export class RGNtpPage implements OnDestroy {
  enableInternetAccess = new GatewaySwitch();
  readonly NTP = {
    firstServer: '',
    secondServer: '',
    thirdServer: '',
    firstServerText: '',
    secondServerText: '',
    thirdServerText: '',
    /** Seconds between two looks at a server. */
    itime: ' ',
    timeZone: '',
  };
  timeToDisplay = ' ';
  readonly timeZone = TIME_ZONES;
  readonly CUSTOM = CUSTOM;
  readonly _doneColor = Constants.ENABLED_COLOR;

  private readonly presets = Object.values(inject(SETTINGS).timeServers) as string[];
  private readonly firstServer: readonly Option[] = [
    { label: 'Custom', value: CUSTOM },
    ...this.presets.map((value) => ({ label: value, value })),
  ];
  private readonly otherServers = [{ label: 'None', value: '' }, ...this.firstServer];

  /** The three servers, each with the members of `NTP` that hold it. */
  readonly servers = [
    { number: 1, choice: 'firstServer', text: 'firstServerText', options: this.firstServer },
    { number: 2, choice: 'secondServer', text: 'secondServerText', options: this.otherServers },
    { number: 3, choice: 'thirdServer', text: 'thirdServerText', options: this.otherServers },
  ] as const;

  /** As last read; undefined until then. */
  private groups: NtpStatus | undefined;
  private timeoutHandle: ReturnType<typeof setTimeout> | undefined;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  ionViewDidEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
    this.stopClock();
  }

  ngOnDestroy(): void {
    this.stopClock();
  }

  initialize(): void {
    const status = this.rg.read('getSntpStatus').pipe(map(readStatus));
    this.tasks.loadPage(status, (details) => {
      this.groups = details;
      this.enableInternetAccess = new GatewaySwitch(details.Enable, isOn(details.Enable, true));
      for (const { number, choice, text, options } of this.servers) {
        const server = details[`NTPServer${number}`] ?? '';
        const isOffered = options.some(({ value }) => value === server && value !== CUSTOM);
        this.NTP[choice] = isOffered ? server : CUSTOM;
        if (!isOffered) this.NTP[text] = server;
      }
      this.NTP.itime = details.X_CT_COM_NTPSyncInterval ?? '';
      this.NTP.timeZone = zoneOf(details);
      this.runNTPTime(details);
    });
  }

  saveNTPValues(): void {
    const fault = this.enableInternetAccess.checked ? this.findFault() : undefined;
    if (fault) {
      this.tasks.showErrorDialog(...fault);
      return;
    }
    const form = {
      act: 'Config',
      ntpEnabled: this.enableInternetAccess.word,
      time: this.groups && sentTime(this.groups),
      ...Object.fromEntries(this.servers.flatMap((server) => this.serverFields(server))),
      interval: this.NTP.itime,
      timezone: this.NTP.timeZone,
    };
    this.tasks.save(this.rg.change('postSntp', form), () => this.initialize(), SAVE_ERROR, {
      everyTap: true,
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private findFault(): FormFault | undefined {
    const { NTP } = this;
    const isServer = (text: string) => isValidIpAddress(text) || checkDomain(text);
    const wrong = this.servers.find(
      ({ choice, text }) => NTP[choice] === CUSTOM && !isServer(NTP[text]),
    );
    if (wrong) return ['Please input valid time server address!', wrong.text];
    if (isValidInterval(NTP.itime)) return undefined;
    return ['Invalid Interval Time: The range(0~259200)', 'itime'];
  }

  /** An offered server and one of the user's own travel in two different fields. */
  private serverFields({ number, choice, text }: (typeof this.servers)[number]) {
    const isCustom = this.NTP[choice] === CUSTOM;
    return [
      [`ntpServer${number}`, isCustom ? '' : this.NTP[choice]],
      [`ntpServerOther${number}`, isCustom ? this.NTP[text] : ''],
    ] as const;
  }

  /** The clock goes on from the gateway's time by the phone's own. */
  private runNTPTime({ day, month, year, hour, min, sec }: NtpStatus): void {
    this.stopClock();
    const seconds = (Number(hour) * 60 + Number(min)) * 60 + Number(sec);
    if (!day || !month || !year || Number.isNaN(seconds)) return;
    const date = `${day}/${month}/${year}`;
    const midnight = Date.now() - seconds * 1000;
    const display = () => {
      this.timeToDisplay = `${clockText(Date.now() - midnight)} - ${date}`;
      this.timeoutHandle = setTimeout(display, 1000);
    };
    this.timeToDisplay = `${hour}:${min}:${sec} - ${date}`;
    this.timeoutHandle = setTimeout(display, 500);
  }

  private stopClock(): void {
    clearTimeout(this.timeoutHandle);
  }
}

function readStatus(answer: unknown): NtpStatus {
  const record = readRecord(answer);
  const texts = MEMBERS.map((member) => [member, readText(record[member])] as const);
  return { ...Object.fromEntries(texts), Enable: record['Enable'] };
}

/** The gateway writes one zone without blanks and means another one by it. */
function zoneOf({ LocalTimeZone: offset, LocalTimeZoneName: name }: NtpStatus): string {
  if (offset === undefined || name === undefined) return '';
  const zone = `${offset} ${name}`;
  return zone === '-05:00 Bogota,Lima,Quito' ? '-05:00 Indiana' : zone;
}

/** The gateway's own time as it came: this is the form in which it wants it back. */
function sentTime({ day, month, year, hour, min, sec }: NtpStatus): string {
  const parts = [day, month, year, hour, min, sec];
  return parts.includes(undefined) ? '' : `${day}/${month}/${year} ${hour}:${min}:${sec} PM `;
}

/** "02:05 PM", so many milliseconds after midnight. */
function clockText(elapsed: number): string {
  const minutes = Math.floor(elapsed / 60_000);
  const hours = Math.floor(minutes / 60) % 24;
  const [hh, mm] = [hours > 12 ? hours - 12 : hours, minutes % 60].map((part) =>
    String(part).padStart(2, '0'),
  );
  return `${hh}:${mm} ${hours < 12 ? 'AM' : 'PM'}`;
}
