/*
 * Changes one random sensor reading at each tick of a timer, through `setDevice`, which updates
 * the model and reports the change.
 */
import type { DeviceRecord, Values } from './devices.ts';
import type { SimulatedHome } from './home.ts';

/** What a reading may become next. */
const NEXT: Record<string, (values: Values) => Values> = {
  IPSOTemperature: ({ sensorValue }) => ({ sensorValue: near(sensorValue, 0.5, 15, 30) }),
  IPSOHumidity: ({ sensorValue }) => ({ sensorValue: near(sensorValue, 1, 30, 70) }),
  IPSOPowerMeasurement: ({ activePower }) => ({ activePower: near(activePower, 7, 1, 2000) }),
  IPSOOnOffSwitch: ({ digitalInputState }) => ({ digitalInputState: !digitalInputState }),
};

/** Lets the home live a little: now and then a sensor reports something new. */
export function startLife(home: SimulatedHome, everyMilliseconds = 6000): void {
  setInterval(() => {
    const awake = home.model.devices.filter(
      ({ status, errorCode }) => status === 'online' && errorCode === 0,
    );
    // Collected anew at each tick, so devices that were added, failed or reset in the meantime
    // count. An empty list yields undefined, and the tick passes quietly.
    const readings = awake.flatMap((device) => readingsOf(device));
    const reading = readings[Math.floor(Math.random() * readings.length)];
    reading?.(home);
  }, everyMilliseconds).unref();
}

/**
 * Looks at the first instance only, the one that `setDevice` changes for these capabilities.
 */
function readingsOf({ endpointclientname, capability }: DeviceRecord) {
  return Object.entries(capability).flatMap(([name, [values]]) => {
    const next = NEXT[name];
    if (!next || !values) return [];
    return [(home: SimulatedHome) => home.setDevice(endpointclientname, name, next(values))];
  });
}

/**
 * Steps up or down with equal chance, then clamps: 30 plus 0.5 stays 30 when the highest is 30.
 */
function near(value: unknown, step: number, lowest: number, highest: number): number {
  const moved = Number(value) + (Math.random() < 0.5 ? -step : step);
  return Math.min(highest, Math.max(lowest, moved));
}
