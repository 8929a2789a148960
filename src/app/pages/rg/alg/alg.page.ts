import { Component, type OnInit, inject } from '@angular/core';
import { map } from 'rxjs';

import { CheckRow } from '../../../components/form-field/check-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { GatewaySwitch, isNotOff } from '../../../providers/gateway/gateway-switch';
import { type FormRecord, RGProvider } from '../../../providers/gateway/rg.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { readRecord } from '../../../providers/transport/answer';

/** One protocol: its flag here, in the gateway's answer and in the form, whose order this is. */
const PROTOCOLS = [
  { label: 'FTP', flag: 'valFTPEnable', answer: 'FTPEnable', field: 'AlgFtpEnabled' },
  { label: 'TFTP', flag: 'valTFTPEnable', answer: 'TFTPEnable', field: 'AlgTftpEnabled' },
  { label: 'SIP', flag: 'valSIPEnable', answer: 'SIPEnable', field: 'AlgSipEnabled' },
  { label: 'H.323', flag: 'valH323Enable', answer: 'H323Enable', field: 'AlgH323Enabled' },
  { label: 'RTSP', flag: 'valRTSPEnable', answer: 'RTSPEnable', field: 'AlgRtspEnabled' },
  { label: 'L2TP', flag: 'valL2TPEnable', answer: 'L2TPEnable', field: 'AlgL2tpEnabled' },
  { label: 'IPSEC', flag: 'valIPSECEnable', answer: 'IPSECEnable', field: 'AlgIpsecEnabled' },
  // Goes back as it came: there is no row for it.
  { label: undefined, flag: 'valPPTPEnable', answer: 'PPTPEnable', field: 'AlgPPTPEnabled' },
] as const;

/** The protocols that the gateway helps through its firewall. */
@Component({
  selector: 'page-rg-alg',
  templateUrl: './alg.page.html',
  imports: [CheckRow, PageFrame, SaveButton],
  providers: [ScreenTasks],
})
export class RgAlgPage implements OnInit {
  valFTPEnable = new GatewaySwitch();
  valTFTPEnable = new GatewaySwitch();
  valSIPEnable = new GatewaySwitch();
  valH323Enable = new GatewaySwitch();
  valRTSPEnable = new GatewaySwitch();
  valL2TPEnable = new GatewaySwitch();
  valIPSECEnable = new GatewaySwitch();
  valPPTPEnable = new GatewaySwitch();
  readonly rows = PROTOCOLS.filter((row) => row.label !== undefined);

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    const status = this.rg.read('algStatus').pipe(map(readRecord));
    this.tasks.loadPage(status, (flags) => {
      for (const { flag, answer } of PROTOCOLS) {
        this[flag] = new GatewaySwitch(flags[answer], isNotOff(flags[answer]));
      }
    });
  }

  postALGData(): void {
    const form: FormRecord = { act: 'Config' };
    for (const { flag, field } of PROTOCOLS) form[field] = this[flag].word;
    this.tasks.save(
      this.rg.change('algConfig', form),
      () => this.initialize(),
      'Unable to set the ALG Info',
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
