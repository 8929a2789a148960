/*
 * Turns a timestamp into text by shifting it by the zone's offset and then reading it with the UTC
 * getters, so that the phone's own zone can't shift it a second time. transform stores the wanted
 * format in formatString and passes the parts to getDisplayFormatDate, which gets the clock text
 * from timeTo12HrFormat. Both helpers read formatString, so transform has to set it before they
 * run.
 */
import { Pipe, type PipeTransform } from '@angular/core';

type DateFormat = 'full' | 'short';

/** Shows a time in seconds since 1970 in a zone such as "GMT -06:00", else in the phone's own. */
@Pipe({ name: 'customDate' })
export class CustomDate implements PipeTransform {
  formatString: DateFormat = 'full';

  readonly month = [
    'January',
    'February',
    'March',
    'April',
    'May',
    'June',
    'July',
    'August',
    'September',
    'October',
    'November',
    'December',
  ];

  transform(
    inTimestamp: number | string | null | undefined,
    inTimezone: string | null | undefined,
    formatString: DateFormat,
  ): string {
    this.formatString = formatString;
    const seconds = String(inTimestamp ?? '').trim();
    // The number 0 and blank input mean no time, but the text "0" goes on and shows 1 January
    // 1970.
    if (inTimestamp === 0 || seconds === '') return '';

    const utc = new Date(Number(seconds) * 1000);
    // getTimezoneOffset counts minutes behind UTC, hence the minus: two hours ahead gives -120 and
    // becomes 120. It is asked for the moment shown, so that date's daylight saving applies.
    const offset = inTimezone ? zoneMinutes(inTimezone) : -utc.getTimezoneOffset();
    const shown = new Date(utc.getTime() + offset * 60_000);
    // Catches both a text that is no number and a zone that can't be read, since NaN from either
    // carries through the sum.
    if (Number.isNaN(shown.getTime())) return '';

    return this.getDisplayFormatDate(
      shown.getUTCFullYear(),
      shown.getUTCMonth() + 1,
      twoDigits(shown.getUTCDate()),
      shown.getUTCHours(),
      shown.getUTCMinutes(),
      shown.getUTCSeconds(),
    );
  }

  getDisplayFormatDate(
    year: number,
    monthNo: number,
    date: string,
    hour: number,
    minute: number,
    second: number,
  ): string {
    const day = `${this.month[monthNo - 1]?.slice(0, 3)} ${date}`;
    const time = this.timeTo12HrFormat(hour, minute, second);
    switch (this.formatString) {
      case 'full':
        return `${day}, ${year}  ${time}`;
      case 'short':
        return `${time} ${day}`;
      default:
        return '';
    }
  }

  /** Exactly midnight has no time text. */
  timeTo12HrFormat(hour: number, minute: number, second: number): string {
    if (hour === 0 && minute === 0 && second === 0) return '';
    // Only hours above 12 are reduced: 15 becomes 03, 12 stays 12, and a quarter past midnight
    // reads 00:15 AM.
    const parts = [hour > 12 ? hour - 12 : hour, minute];
    if (this.formatString === 'full') parts.push(second);
    return `${parts.map(twoDigits).join(':')} ${hour < 12 ? 'AM' : 'PM'}`;
  }
}

/** Minutes ahead of UTC; NaN for a zone that does not end in an offset. */
function zoneMinutes(zone: string): number {
  // "GMT -06:00" gives "-", "06" and "00", thus -360. Without a match the parts are undefined and
  // the result is NaN.
  const [, sign, hours, minutes] = /(.)(\d\d):(\d\d)$/.exec(zone) ?? [];
  return (sign === '+' ? 1 : -1) * (Number(hours) * 60 + Number(minutes));
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
