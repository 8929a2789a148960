import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';
import { type Observable, of, throwError } from 'rxjs';

import { registerIcons } from '../../../icons';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { NameDevicePage } from './name-device.page';

const INVALID = 'Please enter valid name. Alphanumeric, space and @ symbol are only allowed.';
const LONG = 'Device Name cannot be more than 16 characters.';

function open(name: string | undefined) {
  const changeName = vi.fn<(name: string, device: Device) => Observable<unknown>>(() => of({}));
  const push = vi.fn(async () => true);
  const getActive = async () => ({ element: document.body });
  TestBed.configureTestingModule({
    providers: [
      { provide: IonNav, useValue: { push, getActive } },
      { provide: DeviceProvider, useValue: { changeName } },
    ],
  });
  const fixture = TestBed.createComponent(NameDevicePage);
  const page = fixture.componentInstance;
  const deviceData: Device = { endpointclientname: 'lamp', name };
  Object.assign(page, { deviceData, fromPairing: true });
  fixture.detectChanges();

  const element = fixture.nativeElement as HTMLElement;
  const next = [...element.querySelectorAll('button')].find(
    ({ textContent }) => textContent.trim() === 'NEXT',
  );
  return {
    changeName,
    push,
    deviceData,
    pressNext: () => next?.click(),
    type: (text: string) => {
      page._newDeviceName = text;
      page.onKey();
      fixture.changeDetectorRef.detectChanges();
    },
    isNextLit: () => next?.style.color === 'rgb(0, 201, 254)',
    banner: () => element.querySelector('.msg')?.textContent ?? '',
  };
}

describe('NameDevicePage', () => {
  beforeAll(registerIcons);

  it('tests a name with each key and refuses what it has not passed', () => {
    const { type, isNextLit, banner, pressNext, changeName } = open('Light Bulb');
    const cases: [string, string, boolean][] = [
      ['Lamp-1', INVALID, false],
      ['Lampe é', INVALID, false],
      ['  ', INVALID, false],
      ['L', '', false],
      ['12345678901234567', LONG, false],
      ['1234567890123456', '', true],
      [' L1 ', '', true],
      ['me@home 2', '', true],
    ];
    for (const [name, message, passes] of cases) {
      type(name);
      expect([name, banner(), isNextLit()]).toEqual([name, message, passes]);
      changeName.mockClear();
      pressNext();
      expect(changeName.mock.calls.map(([sent]) => sent)).toEqual(passes ? [name] : []);
    }
  });

  it.each([
    [undefined, false, false],
    ['L', false, false],
    ['Plug-in 2', true, true],
    ['A name beyond all limits', true, false],
  ])('takes the name that the device came with: %s', (name, lit, sent) => {
    const { isNextLit, banner, pressNext, changeName } = open(name);
    expect(isNextLit()).toBe(lit);
    pressNext();
    expect(changeName).toHaveBeenCalledTimes(sent ? 1 : 0);
    expect(banner()).toBe('');
  });

  it('leads to the choice of a room once the device has its name', async () => {
    const { type, pressNext, changeName, deviceData, push } = open('Light Bulb');
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    changeName.mockReturnValueOnce(throwError(() => new Error()));
    type(' Porch ');
    pressNext();
    expect(deviceData.name).toBe('Light Bulb');

    pressNext();
    expect(deviceData.name).toBe(' Porch ');
    await vi.waitFor(() => expect(push).toHaveBeenCalledOnce(), 5000);
    expect(push).toHaveBeenCalledWith(expect.any(Function), { deviceData, fromPairing: true });
  });
});
