import type { NgZone } from '@angular/core';

import type { Phone } from './phone';
import { plainPhone } from './plain-phone';

export function choosePhone(zone: NgZone): Phone {
  return plainPhone(zone);
}
