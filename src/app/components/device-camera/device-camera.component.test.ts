/*
 * Tests how a camera's stream address is put together and what its tile shows and does. The first
 * tests call liveStream directly with a camera at home or afar; the last renders the tile with a
 * stubbed sign-in and navigation, which record what a tap sets off.
 */
import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';
import { of } from 'rxjs';

import type { Device } from '../../providers/devices/device';
import { liveStream } from '../../providers/devices/kinds/cameras';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { device } from '../../testing/iot-module';
import { render } from '../../testing/render';
import { CameraComponent } from './device-camera.component';

/**
 * A camera with a complete stream; the argument replaces whole members, so a test that gives a
 * capability gives all of it.
 */
const camera = (more: Partial<Device> = {}) =>
  device(
    'camera',
    {
      Media: [{ url: 'http://stream/1?a=b' }],
      Camera: [
        { ipAddress: '10.0.0.4:80', nwAddress: 'far.example', username: 'me', password: '' },
      ],
    },
    more,
  );

describe('CameraComponent', () => {
  it('finds the stream at home and from afar', () => {
    expect(liveStream(camera(), false)).toEqual({
      streamingUrl: 'http://10.0.0.4:80/stream/1?a=b',
      windowUnamePwd: '_self|me|',
      username: 'me',
      password: '',
    });
    expect(liveStream(camera(), true)?.streamingUrl).toBe('http://far.example/stream/1?a=b');
    expect(liveStream(camera({ capability: {} }), false)).toBeUndefined();
  });

  // No stream comes from an empty address, one with a user part, one with a path, or a url whose
  // scheme is not http.
  it.each([
    ['http://video', ''],
    ['http://video', 'me@evil.example'],
    ['http://video', '10.0.0.4/../evil'],
    ['javascript://video', '10.0.0.4'],
  ])('opens nothing for the stream %s at "%s"', (url, ipAddress) => {
    const capability = { Media: [{ url }], Camera: [{ ipAddress }] };
    expect(liveStream(camera({ capability }), false)).toBeUndefined();
  });

  // Each row holds the changes to the camera, the expected badge and the expected effect of a tap.
  // Rows two and three share an error code and show that being offline wins over sleeping.
  it.each<[Partial<Device>, string, string]>([
    [{}, '', 'opens'],
    [{ status: 'offline', errorCode: 10009 }, 'Offline', ''],
    [{ errorCode: 10009 }, 'Sleeping', ''],
    [{ errorCode: undefined }, 'Error', ''],
    [{ status: undefined }, '', 'signs in'],
    [{ capability: null }, '', ''],
  ])('with %o shows "%s" and on a tap %s', async (more, badge, effect) => {
    const effects: string[] = [];
    const signIn = () => {
      effects.push('signs in');
      return of({});
    };
    // Stands for the active page; the rendered tile is put inside it before the tap.
    const element = document.createElement('div');
    const nav = {
      getActive: () => Promise.resolve({ element }),
      push: (_: unknown, params: object) => {
        effects.push('opens');
        expect(params).toMatchObject({ playBackMode: false, parsedData: { username: 'me' } });
        return Promise.resolve(true);
      },
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: LoginProvider, useValue: { trySilentLogin: signIn } },
        { provide: IonNav, useValue: nav },
      ],
    });
    const tile = render(CameraComponent, { deviceObject: camera(more) });
    element.append(tile.element);

    expect(tile.element.querySelector('.camera-badge')?.textContent ?? '').toBe(badge);
    tile.tap();
    // The effect follows asynchronously, so the check repeats for up to four seconds; the list
    // must hold that effect and no other.
    if (effect) await vi.waitFor(() => expect(effects).toEqual([effect]), 4000);
    else expect(effects).toEqual([]);
  });
});
