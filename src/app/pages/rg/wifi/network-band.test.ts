import { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import type { WifiStatus } from '../../../providers/gateway/wifi';
import { NETWORK_24, NETWORK_5, type NetworkBand, type NetworkDetails } from './network-band';

const DETAILS: NetworkDetails = {
  SSIDName: 'Home',
  enableSSID: new GatewaySwitch(),
  enableSSIDBroadcast: new GatewaySwitch(),
  encryptionMode: 'None',
  wpaKey: '12345678',
  wpaVersion: '11i',
  wpaEncryptionMode: 'AESEncryption',
  wepKey: '',
  wepEncryptionMode: 'None',
  wepEncryptionLevel: '40-bit',
  radiusServer: '',
  radiusPort: '',
  radiusPassword: '',
  radiusServer2: '',
  radiusPort2: '',
  radiusPassword2: '',
};

function fault(band: NetworkBand, details: Partial<NetworkDetails>): string | undefined {
  const all = { ...DETAILS, ...details };
  return band
    .checks(all)
    .map((check) => check(all)?.message)
    .find(Boolean);
}

const WEP = { encryptionMode: 'WEPEncryption' };
const KEY = 'WPA preshared key must be 8-64 length.';

it.each([
  [{ SSIDName: '' }, 'SSID Name is not valid.'],
  [{ SSIDName: 'a"b' }, 'SSID Name contains invalid character.'],
  [{ SSIDName: `back\\slash ${'x'.repeat(40)}` }, undefined],
  [{ encryptionMode: 'Private', wpaKey: 'x'.repeat(63) }, undefined],
  [{ encryptionMode: 'Private', wpaKey: 'x'.repeat(64) }, KEY],
  [{ encryptionMode: 'Enterprise', wpaKey: '1234567' }, KEY],
  [{ encryptionMode: 'Private', wpaKey: '1234567|' }, 'WPA key have invalid character.'],
  [{ ...WEP, wepKey: '12345' }, undefined],
  [{ ...WEP, wepKey: '12345abcDE' }, undefined],
  [{ ...WEP, wepKey: '12345abcdg' }, 'WEP key have invalid hex.'],
  [{ ...WEP, wepKey: '1234*' }, 'WEP key have invalid character.'],
  [{ ...WEP, wepKey: '123456' }, 'WEP key must be 10 hex or 5 characters.'],
  [
    { ...WEP, wepKey: 'x'.repeat(12), wepEncryptionLevel: '104-bit' },
    'WEP key must be 26 hex or 13 characters.',
  ],
])('checks a 2.4 GHz network: %o', (details, message) => {
  expect(fault(NETWORK_24, details)).toBe(message);
});

it('checks a 5 GHz network by its name or by its key, never both', () => {
  expect(fault(NETWORK_5, { wpaKey: '' })).toBeUndefined();
  expect(fault(NETWORK_5, { SSIDName: '' })).toBe('SSID Name is not valid.');
  expect(fault(NETWORK_5, { encryptionMode: 'Private1', SSIDName: '' })).toBeUndefined();
  expect(fault(NETWORK_5, { encryptionMode: 'WEPEncryption', wpaKey: '' })).toBe(KEY);
});

it.each([
  [{ BeaconType: '11i', WPAAuthenticationMode: 'PSKAuthentication' }, 'Private', 'Private1'],
  [{ BeaconType: 'WPAand11i', WPAAuthenticationMode: 'PSKAuthentication' }, 'Private', 'Private2'],
  [
    { BeaconType: 'WPA', WPAAuthenticationMode: 'PSKAuthentication', BasicEncryptionModes: 'None' },
    'Private',
    'Private2',
  ],
  [{ BeaconType: 'WPA', WPAAuthenticationMode: 'EAPAuthentication' }, 'Enterprise', 'Enterprise'],
  [
    {
      BeaconType: 'Basic',
      WPAAuthenticationMode: 'PSKAuthentication',
      BasicEncryptionModes: 'WEPEncryption',
    },
    'WEPEncryption',
    'WEPEncryption',
  ],
])('knows the security of %o', (status: WifiStatus, of24, of5) => {
  expect(NETWORK_24.securityOf(status)).toBe(of24);
  expect(NETWORK_5.securityOf(status)).toBe(of5);
});

it('says nothing of a security that the 5 GHz screen does not know', () => {
  const form = NETWORK_5.form({ oid: 5 }, { ...DETAILS, encryptionMode: 'WEPEncryption' });
  expect(Object.keys(form)).toHaveLength(25);
  expect(form).not.toHaveProperty('wl_encryptmode');
});
