import { Injectable } from '@angular/core';

import * as fields from './gateway-validators';
import * as ipFilter from './ip-filter-rules';

/** The checks and the IP filter tables as the gateway screens use them. */
@Injectable({ providedIn: 'root' })
export class RGValidationProvider {
  readonly isValidIP = fields.isValidIP;
  readonly isDeviceIP = fields.isDeviceIP;
  readonly isSpecialIP = fields.isSpecialIP;
  readonly IPToInt = fields.IPToInt;
  readonly numToBinary = fields.numToBinary;
  readonly isValidMaskString = fields.isValidMaskString;
  readonly isCheckpool = fields.isCheckpool;
  readonly isSameMac = fields.isSameMac;
  readonly isSameIP = fields.isSameIP;
  readonly isValidMacAddress = fields.isValidMacAddress;
  readonly isValidMacFilter = fields.isValidMacFilter;
  readonly getExistingMAC = fields.getExistingMAC;
  readonly isValidPortNum = fields.isValidPortNum;
  readonly isCustomValidPortNum = fields.isCustomValidPortNum;
  readonly isValidDomain = fields.isValidDomain;
  readonly isValidAddDomain = fields.isValidAddDomain;
  readonly isValidAddDomainIp = fields.isValidAddDomainIp;
  readonly isValidURLEntry = fields.isValidURLEntry;
  readonly isValidAddURL = fields.isValidAddURL;
  readonly getExistingPort = fields.getExistingPort;
  readonly getExistingIP = fields.getExistingIP;
  readonly getHostName = fields.getHostName;
  readonly isValidMustTextBoxValue = fields.isValidMustTextBoxValue;
  readonly isValidRemoteIPValue = fields.isValidRemoteIPValue;
  readonly isValidTextBoxValue = fields.isValidTextBoxValue;

  readonly getProtocolList = ipFilter.getProtocolList;
  readonly getProtocolName = ipFilter.getProtocolName;
  readonly showInfo = ipFilter.showInfo;
  readonly appValueFormatShowInfo = ipFilter.appValueFormatShowInfo;
  readonly isValidAddIP = ipFilter.isValidAddIP;
}
