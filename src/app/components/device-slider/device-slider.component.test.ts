import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';

import { DeviceProvider } from '../../providers/devices/device.provider';
import { device, provideIotModule, sentRequests } from '../../testing/iot-module';
import { render } from '../../testing/render';
import { DeviceSlider } from './device-slider.component';

it.each([
  [100, 99, '100%'],
  [98, 98, '98%'],
  [0, 0, 'OFF'],
])('sends the level %i as %i and shows %s', (level, sent, shown) => {
  TestBed.configureTestingModule({
    providers: [provideIotModule(), { provide: IonNav, useValue: {} }],
  });
  const colour = [{ rgbValue: '9,8,7' }];
  const bulb = device('lightbulb', { IPSOActuation: [{ dimmer: 99 }], ColourControl: colour });
  TestBed.inject(DeviceProvider).categorizeDevices([bulb]);
  const { component, element, text, redraw } = render(DeviceSlider, { deviceObject: bulb });
  expect(text()).toContain('100%');

  component.onRangeChange(level);
  redraw();
  expect(sentRequests()).toEqual([
    `POST odm/smartdevices/lightbulb/IPSOActuation/0 {"dimmer":${sent}}`,
  ]);
  expect(text()).toContain(`My lightbulb${shown}Color`);
  expect(element.querySelector<HTMLButtonElement>('.color-button')?.disabled).toBe(level === 0);
});
