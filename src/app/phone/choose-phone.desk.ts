import type { NgZone } from '@angular/core';

import { deskPhone } from './desk/desk-phone';
import type { Phone } from './phone';
import { plainPhone } from './plain-phone';

/** At the desk the browser plays the phone; "?phone=none" shows the app in a plain browser. */
export function choosePhone(zone: NgZone): Phone {
  const plain = new URLSearchParams(location.search).get('phone') === 'none';
  return plain ? plainPhone(zone) : deskPhone(zone);
}
