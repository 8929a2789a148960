import { Injectable, inject } from '@angular/core';

import { type NetworkKind, PHONE } from '../../phone/phone';
import { ApiCandy } from '../api-candy';
import { Constants } from '../constants';

const TYPES: Readonly<Record<NetworkKind, number>> = {
  none: Constants.NO_CONNECTION,
  unknown: Constants.NO_CONNECTION,
  wifi: Constants.WIFI_CONNECTION,
  mobile: Constants.MOBILE_CONNECTION,
  ethernet: Constants.ETHERNET_CONNECTION,
};

@Injectable({ providedIn: 'root' })
export class NetworkProvider {
  private readonly apiCandy = inject(ApiCandy);
  private readonly phone = inject(PHONE);

  /** A connection type of the constants; undefined for a kind that the table does not name. */
  getNetworkType(): number | undefined {
    if (this.apiCandy.env === 'dev') return Constants.WIFI_CONNECTION;
    try {
      const { kind } = this.phone.network;
      return kind === undefined ? Constants.NO_CONNECTION : TYPES[kind];
    } catch {
      console.error('Network type error');
      return Constants.NO_CONNECTION;
    }
  }
}
