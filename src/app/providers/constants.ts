import { PORT_FORWARD_APPLICATIONS } from './port-forward-applications';

/** The fixed values that the whole app shares. */
export const Constants = {
  // User messages
  NO_CONNECTION_ERROR: 'Unable to connect to the Gateway! Please check your connection.',
  UNKNOWN_CONNECTION: 'Unknown connection',
  UNAUTHORIZED_MESSAGE: 'User is not authorized',
  GENERIC_MESSAGE: 'Connection failed! Please try again.',
  TIMEOUT_MESSAGE: 'Access to the Gateway timed out.',
  FIRST_TIME_MESSAGE:
    'First time access to Domvaro needs connection to the Gateway! Please connect to the Gateway.',
  TOO_MANY_CONNECTIONS_MESSAGE: 'Too many sessions connected! Please try later.',
  ERROR_MESSAGE_500: 'Application error! No response from the Gateway. Please try again.',
  MAX_LIMIT_REACHED: 'Maximum limit reached.',
  INVALID_CHAR_ERROR_MSG:
    'Please enter valid name. Alphanumeric, space and @ symbol are only allowed.',
  UNCERTIFIED_DEVICE: 'UNCERTIFIED DEVICE',
  ROOM_NOT_ASSIGNED: 'ROOM NOT ASSIGNED',

  // Rule for names given by the user
  NAME_CREATION_REGEX: /^([a-zA-Z0-9 @]+)$/,

  // App event names
  EVENT_NETWORK_UNSUBSCRIBE: 'unSubscribeNetworkEvents',
  EVENT_PAGE_REFRESH_SUBSCRIBE: 'refreshHomePage',
  PLATFORM_RESUME: 'PLATFORM_RESUME',
  PLATFORM_PAUSE: 'PLATFORM_PAUSE',
  PLATFORM_READY: 'PLATFORM_READY',

  // Live-event types and severities
  SCENE_EVENT: 'SCENE_STATE_CHANGE',
  RULE_EVENT: 'RULE_STATE_CHANGE',
  SCHEDULE_EVENT: 'SCHEDULE_STATE_CHANGE',
  DEVICE_STATUS_CHANGE: 'DEVICE_STATUS_CHANGE',
  DEVICE_CAPABILITY_STATUS_CHANGE: 'DEVICE_CAPABILITY_STATUS_CHANGE',
  DEVICE_ALARM: 'DEVICE_ALARM',
  NEW_DEVICE_ADDED: 'NEW_DEVICE_ADDED',
  DEVICE_REMOVED: 'DEVICE_REMOVED',
  NEW_DEVICE_ADDED_UNSUPPORTED: 'NEW_DEVICE_ADDED_UNSUPPORTED',
  EVENT_INFO: 'Info',
  EVENT_EMERGENCY: 'Emergency',

  // Device state and fault texts
  DEVICE_ONLINE: 'online',
  DEVICE_OFFLINE: 'offline',
  ERROR: 'ERROR',
  SLEEPING: 'SLEEPING',
  SCENE_IDLE: 'idle',
  SCENE_RUNNING: 'running',

  // User types
  RG_ADMIN: 1,
  RG_USER: 2,
  IOT_ADMIN: 3,
  IOT_USER: 4,

  // Connection types
  NO_CONNECTION: 0,
  WIFI_CONNECTION: 1,
  MOBILE_CONNECTION: 2,
  ETHERNET_CONNECTION: 3,

  // Device type identifiers
  DIMMER: 'dimmer',
  DOOR_LOCK: 'doorlock',
  LIGHT_BULB: 'lightbulb',
  CAMERA: 'camera',
  DOOR_SENSOR: 'contactsensor',
  PLUG: 'plug',
  PLUG_METER: 'plugmeter',
  LIGHT_SWITCH: 'lampmount',
  SIREN: 'siren',
  MOTION_SENSOR: 'motionsensor',
  MULTI_SENSOR: 'multisensor',
  THERMOSTAT: 'thermostat',
  SMOKE_DETECTOR: 'smokedetector',
  DOOR_BELL: 'doorbell',
  REPEATER: 'repeater',
  UNKNOWN: 'unknown',

  // Device kinds on screen
  SWITCH: 'switch',
  SLIDER: 'slider',
  SENSOR: 'sensor',
  CONTROLLER: 'controller',

  // Value kinds
  TEXT: 'TEXT',
  RANGE: 'RANGE',
  IMAGE: 'IMAGE',
  TOGGLE: 'TOGGLE',
  NUMBER: 'NUMBER',

  // Capability names
  IPSO_ACTUATION: 'IPSOActuation',
  IPSO_SETPOINT: 'IPSOSetPoint',
  IPSO_CLIMATECONTROL: 'ClimateControl',
  IPSO_TEMPERATURE: 'IPSOTemperature',
  IPSO_HUMIDITY: 'IPSOHumidity',
  IPSO_POWER_MEASUREMENT: 'IPSOPowerMeasurement',
  IPSO_COLOUR_CONTROL: 'ColourControl',
  IPSO_DOOR_LOCK_KEYPAD: 'DoorLockKeyPad',

  // Member names and member paths
  SETPOINT_VALUE: 'setPointValue',
  UNITS: 'units',
  CONTROL_MODE: 'controlMode',
  CUMMULATIVE_POWER: 'cumulativeActivePower',
  TEMP_MEMBER_PROPERTY: 'IPSOTemperature/0/sensorValue',
  LIGHT_BULB_MEMBER_PROPERTY:
    'ColourControl/0/rgbValue,ColourControl/0/warmWhiteValue,ColourControl/0/coolWhiteValue',

  // Values and value words
  TRUE: 'true',
  FALSE: 'false',
  ON: 'ON',
  OFF: 'OFF',
  LOCK: 'LOCK',
  UNLOCK: 'UNLOCK',
  LOCKED: 'LOCKED',
  UNLOCKED: 'UNLOCKED',
  HEAT: 'HEAT',
  COOL: 'COOL',
  DETECTED: 'Detected',
  NOT_DETECTED: 'Undetected',
  OPEN: 'Open',
  CLOSED: 'Closed',
  CONNECTED: 'Connected',
  RINGING: 'RINGING',
  NOT_RINGING: 'NOT RINGING',
  STATUS: 'Status',
  SHOW: 'SHOW',
  HIDE: 'HIDE',

  // Units
  UNIT_DEGREE: 'DEGREE',
  UNIT_PERCENT: 'PERCENT',
  UNIT_WATTS: 'WATTS',
  UNIT_NONE: '',

  // Words of rule and command sentences
  TURN: 'TURN ',
  TO: ' TO ',
  ARM: 'ARM',
  DISARM: 'DISARM',
  SET_TO: 'SET TO ',
  BY: ' BY ',
  ACTIVATE: 'ACTIVATE',
  DEACTIVATE: 'DEACTIVATE',
  EXECUTE: 'EXECUTE',
  IS_RINGING: 'IS RUNG',
  IS_NOT_RINGING: 'IS NOT RUNG',
  IS_OPENED: 'IS OPENED',
  IS_CLOSED: 'IS CLOSED',
  IS_DETECTED: 'IS DETECTED',
  IS_UNDETECTED: 'IS UNDETECTED',
  IS_MORE_THAN: 'IS MORE THAN ',
  IS_LESS_THAN: 'IS LESS THAN ',
  IS_EQUAL_TO: 'IS EQUAL TO ',
  WHEN_ITS: "WHEN IT'S ",
  TEMPERATURE: 'TEMPERATURE',
  HUMIDITY: 'HUMIDITY',

  // Rule editor words
  WHEN: 'WHEN',
  BUT_ONLY: 'BUT ONLY',
  DO: 'DO',
  DEVICE: 'DEVICE',
  SCENE: 'SCENE',
  AUTOMATION: 'AUTOMATION',
  ANY: 'ANY',
  ALL: 'ALL',
  CONSTRAINT_GT: 'gt',
  CONSTRAINT_LT: 'lt',
  CONSTRAINT_EQ: 'eq',

  // Style class names, colours and icons
  BINARY_ON_CLASS: 'binary-controller--on',
  BINARY_OFF_CLASS: 'binary-controller--off',
  BINARY_ERROR_CLASS: 'binary-controller--error',
  BINARY_ANIMATE_CLASS: ' binary-flicker',
  STATUS_CSS_ON: 'list-item--on',
  STATUS_CSS_OFF: 'list-item--off',
  STATUS_CSS_OFFLINE: 'list-item--offline',
  STATUS_CSS_ANIMATE: 'list-item--on list-item--animate',
  STATUS_DISPLAY_CSS_ON: 'list-item-inline-button list-item-inline-button--on',
  STATUS_DISPLAY_CSS_OFF: 'list-item-inline-button list-item-inline-button--off',
  STATUS_DISPLAY_CSS_UNLOCK: 'list-item-inline-button list-item-inline-button--off list-item--off',
  STATUS_TEXT_ON: 'on',
  STATUS_TEXT_OFF: 'off',
  STATUS_TEXT_LOCK: 'lock',
  STATUS_TEXT_UNLOCK: 'unlock',
  ENABLED_COLOR: '#00C9FE',
  DISABLED_COLOR: '#dedede',
  TIME_ICON: 'assets/icon/TimeIcon.svg',
  CALENDAR_ICON: 'assets/icon/calendar-grey.svg',
  SCENE_ICON: 'assets/icon/dimmer-grey.svg',
  AUTOMATION_ICON: 'assets/icon/automationIcon.svg',

  // Paths and request values
  DEVICES_ENDPOINT: 'odm/smartdevices/',
  SCENES_ENDPOINT: 'odm/automation/scenes/',
  SCENE_RUN: '/scenecontroller/run',
  CALL_REMOTE: 'CALL_REMOTE',
  CONTENT_TYPE: 'content-type',

  // Separators
  SPACE: ' ',
  COMMA: ',',
  BACK_SLASH: '/',
  COLON: ':',

  // Rooms
  DEFAULT_ROOM: 'Lobby',

  // Port-forwarding applications
  PORTFORWARDLISTCONSTANT: PORT_FORWARD_APPLICATIONS,
} as const;
