import type { NgZone } from '@angular/core';
import { Capacitor } from '@capacitor/core';

import { nativePhone } from './native/native-phone';
import type { Phone } from './phone';
import { plainPhone } from './plain-phone';

export function choosePhone(zone: NgZone): Phone {
  return Capacitor.isNativePlatform() ? nativePhone(zone) : plainPhone(zone);
}
