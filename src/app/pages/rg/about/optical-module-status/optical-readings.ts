import { readNumber, readText } from '../../../../providers/transport/answer';

/** A zero is no reading. */
export function reading(value: unknown, unit: string): string {
  const number = readNumber(value);
  return number ? `${number.toFixed(2)}${unit}` : '';
}

/** From whole tenths of a microwatt to dBm, cut down to the hundredth. */
export function power(value: unknown): string {
  const milliwatts = parseInt(readText(value) ?? '', 10) * 0.0001;
  if (!(milliwatts > 0)) return '';
  const hundredths = Math.floor((Math.log(milliwatts) / Math.log(10)) * 1000);
  return `${(hundredths / 100).toFixed(2)} dBm`;
}
