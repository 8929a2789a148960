import { HttpTestingController } from '@angular/common/http/testing';
import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';

import { registerIcons } from '../../icons';
import { PHONE } from '../../phone/phone';
import { plainPhone } from '../../phone/plain-phone';
import { AppEvents } from '../../providers/app-events.provider';
import { device, provideIotModule } from '../../testing/iot-module';
import { HomePage } from './home.page';

it('keeps its tiles when an earlier read fails after a later one has brought them', () => {
  registerIcons();
  TestBed.configureTestingModule({
    providers: [
      provideIotModule(),
      { provide: IonNav, useValue: {} },
      { provide: PHONE, useFactory: plainPhone, deps: [NgZone] },
    ],
  });
  const { componentInstance: page } = TestBed.createComponent(HomePage);
  page.ngOnInit();
  page.ionViewWillEnter();
  TestBed.inject(AppEvents).publish('refreshHomePage');
  const [earlier, later] = TestBed.inject(HttpTestingController).match(() => true);
  const plug = device('plug', { IPSOActuation: [{ onOff: true }] });
  later!.flush(JSON.stringify([plug]));
  earlier!.error(new ProgressEvent('error'));
  expect([page._isDeviceAvailable, page.tasks._errorMsg]).toEqual([true, undefined]);
});
