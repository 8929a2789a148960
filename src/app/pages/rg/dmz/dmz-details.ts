import type { ObjectId, Option } from '../../../providers/gateway/gateway-records';
import type { GatewaySwitch } from '../../../providers/gateway/gateway-switch';

/** The setting of one WAN connection, as it is being edited. */
export interface DmzDetails {
  wan: ObjectId;
  enableDMZ: GatewaySwitch;
  /** The chosen client; 0 stands for an address of the user's own. */
  device: ObjectId;
  /** Filled last: without it there is nothing to save. */
  wanList: Option<ObjectId>[];
  deviceList?: Option<ObjectId>[];
  ipAddress: string;
  isIPDisabled: boolean;
}

/** What a picker hands back. */
export interface DmzChoice {
  page: 'wanList' | 'deviceList';
  data: Option<ObjectId>;
}
