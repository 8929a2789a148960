/** On a clock of twelve hours; an hour in the morning is written as it is held. */
export function clockTime(hh: string | number, mm: string | number): string {
  const hour = Number(hh);
  const shown = hour === 0 ? 12 : hour > 12 ? hour - 12 : hh;
  return `${shown}:${twoDigits(mm)}`;
}

export function twelveHourText(hh: string | number, mm: string | number): string {
  return `${clockTime(hh, mm)} ${Number(hh) < 12 ? 'AM' : 'PM'}`;
}

export function twoDigits(value: string | number): string {
  return String(value).padStart(2, '0');
}
