import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';
import { type Observable, of, throwError } from 'rxjs';

import { registerIcons } from '../../icons';
import type { Device } from '../../providers/devices/device';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { TransportFailure } from '../../providers/transport/http.provider';
import { device } from '../../testing/iot-module';
import { CameraOfflinePage } from '../camera-offline/camera-offline.page';
import { POLICY_MESSAGE } from '../change-password/camera-password';
import { NameDevicePage } from '../device/name-device/name-device.page';
import { CameraConfirmPasswordPage } from './camera-confirm-password.page';

const CAMERA = device('camera', { Camera: [{ username: 'me' }] });

function open(camera: Observable<Partial<Device>>, change: Observable<unknown> = of({})) {
  const changePasswordForCamera = vi.fn(() => change);
  const push = vi.fn(async () => true);
  TestBed.configureTestingModule({
    providers: [
      { provide: IonNav, useValue: { push, getActive: async () => ({ element: document.body }) } },
      { provide: LoginProvider, useValue: { changePasswordForCamera } },
      { provide: DeviceProvider, useValue: { get: () => camera } },
    ],
  });
  const fixture = TestBed.createComponent(CameraConfirmPasswordPage);
  const page = Object.assign(fixture.componentInstance, { deviceData: CAMERA });
  fixture.detectChanges();
  const next = (first: string, second: string) => {
    Object.assign(page, { _oldPasswordValue: first, _newPasswordValue: second });
    const element = fixture.nativeElement as HTMLElement;
    const buttons = [...element.querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.trim() === 'NEXT')?.click();
    return page.tasks._errorMsg;
  };
  return { fixture, page, push, next, changePasswordForCamera };
}

describe('CameraConfirmPasswordPage', () => {
  beforeAll(registerIcons);
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it('asks for the same sound password twice', () => {
    const { next, changePasswordForCamera } = open(of({}));
    expect(next('New?Pass1', 'New?Pass')).toBe(POLICY_MESSAGE);
    expect(next('New?Pass1', 'New?Pass2')).toBe('Password must be same.');
    expect(changePasswordForCamera).not.toHaveBeenCalled();
  });

  it.each([
    ['online', of<Partial<Device>>({ status: 'online' }), NameDevicePage, { fromPairing: true }],
    ['offline', of<Partial<Device>>({ status: 'offline' }), CameraOfflinePage, undefined],
    [
      'not to be read',
      throwError(() => new TransportFailure('http', 500)),
      CameraOfflinePage,
      undefined,
    ],
  ])('leads on when the camera is %s', async (_, camera, target, parameters) => {
    const { next, push, changePasswordForCamera } = open(camera);
    next('New?Pass1', ' New?Pass1');
    next('New?Pass1', 'New?Pass1');
    expect(changePasswordForCamera.mock.calls).toEqual([
      [{ username: 'me', password: 'New?Pass1' }, 'camera'],
    ]);
    await vi.advanceTimersByTimeAsync(49_000);
    expect(push).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1000);
    vi.useRealTimers();
    await vi.waitFor(() => {
      expect(push.mock.calls).toEqual([
        [target, parameters && expect.objectContaining({ ...parameters, deviceData: CAMERA })],
      ]);
    });
  });

  it('waits no longer for a camera once it is left', async () => {
    const { next, push, fixture } = open(of({}));
    next('New?Pass1', 'New?Pass1');
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(push).not.toHaveBeenCalled();
  });

  it('leads on from a failed change when its message is closed', async () => {
    const { next, page, push } = open(
      of({}),
      throwError(() => new TransportFailure('http', 500)),
    );
    expect(next('New?Pass1', 'New?Pass1')).toBe('Error in changing the password.Try Again');
    page.messageDone();
    vi.useRealTimers();
    await vi.waitFor(() => expect(push.mock.calls).toEqual([[CameraOfflinePage, undefined]]));
    expect(page._newPasswordValue).toBe('New?Pass1');
  });
});
