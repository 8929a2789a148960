export interface DeviceIcon {
  css: string;
  name: string;
  displayName: string;
  icon: string;
  iconGrey: string;
}

function entry(name: string, css: string, displayName: string, picture: string): DeviceIcon {
  return {
    css,
    name,
    displayName,
    icon: `assets/icon/${picture}.svg`,
    iconGrey: `assets/icon/${picture}-grey.svg`,
  };
}

/** Pictures and display names by device type. */
const ICONS = {
  unknown: entry('unknown', 'ios-browsers-outline', 'Unknown', 'unknown-devices'),
  controller: entry('controller', 'ios-game-controller-b-outline', 'Controller', 'sirenicon'),
  dimmer: entry('dimmer', 'ios-options-outline', 'Dimmer', 'dimmer'),
  doorlock: entry('doorlock', 'ios-lock-outline', 'Lock', 'doorlock'),
  contactsensor: entry('contactsensor', 'ios-log-in-outline', 'Open/Close Sensor', 'doorsensor'),
  lampmount: entry('lampmount', 'ios-bulb', 'Lamp Mount', 'lampmount'),
  lightbulb: entry('lightbulb', 'ios-bulb', 'Light Bulb', 'lampmount'),
  multisensor: entry('multisensor', 'ios-browsers-outline', 'Multi-Sensor', 'multisensor'),
  motionsensor: entry('motionsensor', 'ios-eye-outline', 'Motion Detector', 'motionsensor'),
  siren: entry('siren', 'ios-megaphone-outline', 'Siren', 'sirenicon'),
  smokedetector: entry('smokedetector', 'ios-flame-outline', 'Smoke Detector', 'smokedetector'),
  thermostat: entry('thermostat', 'ios-thermometer-outline', 'Thermostat', 'thermostat'),
  plug: entry('plug', 'ios-outlet-outline', 'Smart Plug', 'smartplug'),
  plugmeter: entry('plugmeter', 'ios-outlet-outline', 'Smart Plug with Meter', 'plugwithmeter'),
  camera: entry('camera', 'ios-camera-outline', 'Wifi Camera', 'wificamera'),
  doorbell: entry('doorbell', 'ios-notifications-outline', 'Door Bell', 'doorbell'),
  repeater: entry('repeater', 'ios-notifications-outline', 'Range Extender', 'extender'),
};

export function getIconType(deviceType: string | undefined): DeviceIcon {
  const known = deviceType !== undefined && Object.hasOwn(ICONS, deviceType);
  return known ? ICONS[deviceType as keyof typeof ICONS] : ICONS.unknown;
}

export function getAllIcons(): Readonly<Record<string, DeviceIcon>> {
  return ICONS;
}
