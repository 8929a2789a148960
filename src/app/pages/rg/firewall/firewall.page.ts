import { Component, type OnInit, inject } from '@angular/core';
import { map } from 'rxjs';

import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { readRecord } from '../../../providers/transport/answer';
import { Constants } from '../../../providers/constants';
import type { Option } from '../../../providers/gateway/gateway-records';
import { TransportFailure } from '../../../providers/transport/http.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import { RGProvider } from '../../../providers/gateway/rg.provider';

/** The answer of `firewall_status_app.cgi`. */
interface FirewallStatus {
  /** 1 while attacks are kept off. */
  Enable: unknown;
  Level?: Level;
}

type Level = 'high' | 'medium' | 'low';

const LEVELS: readonly Option<Level>[] = [
  { label: 'High', value: 'high' },
  { label: 'Medium', value: 'medium' },
  { label: 'Low', value: 'low' },
];

function readStatus(answer: unknown): FirewallStatus {
  const { Enable, Level } = readRecord(answer) as Partial<FirewallStatus>;
  if (Enable === undefined || Enable === null) throw new TransportFailure('decoding');
  return { Enable, Level };
}

@Component({
  selector: 'page-rg-firewall',
  templateUrl: './firewall.page.html',
  styleUrl: './firewall.page.scss',
  imports: [ChoiceRow, PageFrame, SaveButton, SwitchRow],
  providers: [ScreenTasks],
})
export class RGFirewallPage implements OnInit {
  _attackProtection = new GatewaySwitch();
  _securityLevel: Level | undefined;
  readonly _securityLevelList = LEVELS;
  readonly _doneColor = Constants.ENABLED_COLOR;

  /** What the gateway last said. */
  private _firewallDetails: Partial<FirewallStatus> = {};

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    const status = this.rg.read('getFirewallStatus').pipe(map(readStatus));
    this.tasks.loadPage(status, (details) => {
      this._firewallDetails = details;
      this._securityLevel = details.Level;
      this._attackProtection = new GatewaySwitch(details.Enable);
    });
  }

  postFirewallData(): void {
    const { Enable, Level } = this._firewallDetails;
    const { word } = this._attackProtection;
    const isUnchanged = word === new GatewaySwitch(Enable).word && this._securityLevel === Level;
    if (isUnchanged && !this.tasks.outdated) return;

    const form = {
      act: 'Config',
      firewall_level: this._securityLevel,
      dos_protection_enable: word === 'on' ? 1 : 0,
    };
    this.tasks.save(this.rg.change('postFirewallData', form), () => this.initialize(), undefined, {
      everyTap: true,
    });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
