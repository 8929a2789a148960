import { NgZone } from '@angular/core';

import { DVErrorHandler } from './error-handler';
import { TransportFailure } from './providers/transport/http.provider';

it('says how a request failed, never what was sent or answered', async () => {
  const said: unknown[] = [];
  vi.spyOn(console, 'error').mockImplementation((...words) => void said.push(...words));
  const zone = new NgZone({});
  zone.onError.subscribe((error: unknown) => new DVErrorHandler().handleError(error));
  const failure = new TransportFailure('http', 500, 'Server Error', 'secret');

  new DVErrorHandler().handleError(failure);
  zone.run(() => void Promise.reject(failure));

  const expected = ['global error', 'http', 500];
  await vi.waitFor(() => expect(said).toEqual([...expected, ...expected]));
});
