/*
 * Shows and saves the settings of one Wi-Fi radio, for whichever band is passed in. Entering the
 * page calls `initialize`, which reads the network list, picks the band's first network as
 * `radio`, reads that network's status and spreads it over the form fields. While the user edits,
 * the change handlers keep the width and channel options in step, and `save` lays the edited
 * fields over the whole status before sending it. `ScreenTasks` is injected from outside, and the
 * reads and the save both run through it.
 */
import { Component, EventEmitter, Input, type OnInit, Output, inject } from '@angular/core';
import { type Observable, map, of, switchMap, tap } from 'rxjs';

import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import type { Option } from '../../../providers/gateway/gateway-records';
import { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import {
  AUTO,
  type Choice,
  type WifiNetwork,
  type WifiStatus,
  channelOf,
  readNetworks,
  readWifiStatus,
  wifiForm,
} from '../../../providers/gateway/wifi';
import { Refusal } from '../../../providers/transport/answer';
import { ErrorParser } from '../../../providers/transport/error-parser';
import { NARROW_MODES, POWERS, type RadioBand } from './radio-band';

/** One of the gateway's radios, with the networks that it carries: what both bands' pages hold. */
@Component({
  selector: 'wifi-radio',
  templateUrl: './wifi-radio.component.html',
  imports: [ChoiceRow, MenuRow, SwitchRow],
})
export class WifiRadio implements OnInit {
  @Input({ required: true }) band!: RadioBand;
  @Output() readonly open = new EventEmitter<WifiNetwork>();

  enableWIFI = new GatewaySwitch();
  /**
   * The form values from here to `power` only stand in until the first status arrives; `show` then
   * overwrites them.
   */
  mode: Choice = 'b,g,n';
  bandwidth: Choice = 0;
  channel: Choice = AUTO;
  power: Choice = 25;
  bandwidthList: readonly Option<number>[] = [];
  channelList: readonly Option<Choice>[] = [];
  readonly powerList = POWERS;

  wifiListData: readonly WifiNetwork[] = [];
  wifiStatusData: WifiStatus = {};

  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly errorParser = inject(ErrorParser);

  /** The first network of the band speaks for the radio. */
  private radio: WifiNetwork | undefined;

  /**
   * Filtered afresh from the full list at each access, so it follows `wifiListData` without being
   * updated itself.
   */
  get networks(): readonly WifiNetwork[] {
    return this.wifiListData.filter(({ Type }) => Type === this.band.type);
  }

  ngOnInit(): void {
    this.bandwidthList = this.band.widths;
    this.channelList = toOptions(this.band.channels);
  }

  initialize(): void {
    const read = this.rg.read('getWifiList').pipe(
      map(readNetworks),
      tap((networks) => {
        this.wifiListData = networks;
        // Needs the assignment above, because `networks` filters that field. A list without this
        // band keeps the earlier radio.
        this.radio = this.networks[0] ?? this.radio;
      }),
      switchMap(() => this.readStatus()),
    );
    this.tasks.loadPage(read, (status) => this.show(status));
  }

  modeChange(mode: Choice): void {
    const isNarrow = NARROW_MODES.includes(mode);
    this.mode = mode;
    this.bandwidthList = isNarrow ? this.band.widths.slice(0, 1) : this.band.widths;
    // Leaving a narrow mode returns to the width last read, not the one last picked: read as 2,
    // changed to 1, then a narrow mode (0) and back gives 2.
    this.bandwidth = isNarrow ? 0 : (this.wifiStatusData.X_CT_COM_ChannelWidth ?? 0);
  }

  /** The channel stays, also where the new width does not offer it. */
  bandwidthChange(bandwidth: Choice): void {
    this.bandwidth = bandwidth;
    // One comma list per width, parted by semicolons. From '1,2;3,4', index 1 gives '3,4'; without
    // a radio or an entry at that index only AUTO is offered.
    const lists = this.radio?.PossibleChannels?.split(';');
    this.channelList = toOptions(lists?.[this.band.channelsAt(bandwidth)]);
  }

  save(): void {
    const { band } = this;
    const edited = {
      wl_enable: this.enableWIFI.word,
      wl_mode: this.mode,
      wl_channel: this.channel === AUTO ? band.autoChannel : this.channel,
      wl_power: this.power,
      wl_NChannelwidth: this.bandwidth,
    };
    // A network's name and key go out with the radio, and can have changed since.
    const status = this.tasks.outdated ? this.readStatus() : of(this.wifiStatusData);
    // The edited values are spread last, so they win over the same keys of the status, while the
    // rest of the form keeps what the gateway reported.
    const change = status.pipe(
      switchMap((now) =>
        this.rg.change('postWifiDetails', { ...wifiForm(now), ...edited }, 'zero'),
      ),
    );
    this.tasks.save(
      change,
      () => this.initialize(),
      (failure) => (failure instanceof Refusal ? band.refused : this.errorParser.parse(failure)),
    );
  }

  private readStatus(): Observable<WifiStatus> {
    return this.rg.read('getWifiStatus', this.radio?.oid ?? 0).pipe(map(readWifiStatus));
  }

  private show(status: WifiStatus): void {
    this.wifiStatusData = status;
    this.enableWIFI = new GatewaySwitch(status.X_CT_COM_APModuleEnable);
    this.mode = status.Standard ?? '';
    this.channel = channelOf(status);
    this.power = status.X_CT_COM_Powerlevel ?? '';
    // Goes through the handler so that the channel options are built for the width just read.
    this.bandwidthChange(status.X_CT_COM_ChannelWidth ?? '');
  }
}

/**
 * AUTO comes first, so '1,6' gives AUTO, 1 and 6. Missing or empty text is caught before the
 * split, which would otherwise add a blank option.
 */
function toOptions(channels: string | undefined): Option<Choice>[] {
  const all = [AUTO, ...(channels ? channels.split(',') : [])];
  return all.map((value) => ({ label: value, value }));
}
