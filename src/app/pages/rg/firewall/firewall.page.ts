import { Component, type OnInit, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { map } from 'rxjs';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { failWhenRefused, readRecord } from '../../../providers/transport/answer';
import { ApiCandy } from '../../../providers/api-candy';
import { Constants } from '../../../providers/constants';
import type { Option } from '../../../providers/gateway/gateway-records';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RGProvider } from '../../../providers/gateway/rg.provider';

/** The answer of `firewall_status_app.cgi`. */
interface FirewallStatus {
  /** 1 while attacks are kept off. */
  Enable?: number;
  Level?: 'high' | 'medium' | 'low';
}

const LEVELS: readonly Option[] = [
  { label: 'High', value: 'high' },
  { label: 'Medium', value: 'medium' },
  { label: 'Low', value: 'low' },
];

@Component({
  selector: 'page-rg-firewall',
  templateUrl: './firewall.page.html',
  styleUrl: './firewall.page.scss',
  imports: [FormsModule, PageFrame, IonSelect, IonSelectOption, IonToggle],
  providers: [ScreenTasks],
})
export class RGFirewallPage implements OnInit {
  _attackProtection = false;
  _securityLevel: FirewallStatus['Level'];
  readonly _securityLevelList = LEVELS;
  readonly _doneColor = Constants.ENABLED_COLOR;

  /** What the gateway last said; a save sends only what differs from it. */
  private _firewallDetails: FirewallStatus | undefined;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly apiCandy = inject(ApiCandy);

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    const status = this.rg.get(this.apiCandy.getApiUrl('getFirewallStatus')).pipe(map(readRecord));
    this.tasks.load(status, (details: FirewallStatus) => {
      this._firewallDetails = details;
      this._securityLevel = details.Level;
      this._attackProtection = details.Enable === 1;
    });
  }

  postFirewallData(): void {
    const protection = this._attackProtection ? 1 : 0;
    const { Enable, Level } = this._firewallDetails ?? {};
    if (!this._firewallDetails || (Enable === protection && Level === this._securityLevel)) return;

    const form = {
      act: 'Config',
      firewall_level: this._securityLevel,
      dos_protection_enable: protection,
    };
    this.tasks.save(
      this.rg.operate(this.apiCandy.getApiUrl('postFirewallData'), form).pipe(failWhenRefused()),
      () => this.initialize(),
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
