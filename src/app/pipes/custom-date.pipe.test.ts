/*
 * Checks the pipe with fixed moments in both formats and with zones that are given, missing or
 * malformed. The cases can share one pipe because transform sets the format anew on each call.
 */
import { CustomDate } from './custom-date.pipe';

// 31 January 2017, 07:39:07 UTC
const morning = 1485848347;
/**
 * The start of the same UTC day: 27,547 seconds, or 07:39:07, before morning.
 */
const midnight = 1485820800;

describe('customDate', () => {
  const pipe = new CustomDate();

  it.each([
    [morning, 'GMT -06:00', 'full', 'Jan 31, 2017  01:39:07 AM'],
    [morning, 'GMT -06:00', 'short', '01:39 AM Jan 31'],
    [morning, 'GMT+05:30', 'full', 'Jan 31, 2017  01:09:07 PM'],
    [morning, 'GMT -10:00', 'full', 'Jan 30, 2017  09:39:07 PM'],
    [` ${morning}.9 `, 'GMT +00:00', 'short', '07:39 AM Jan 31'],
    [midnight, 'GMT +00:00', 'full', 'Jan 31, 2017  '],
    [midnight, 'GMT +00:00', 'short', ' Jan 31'],
    [midnight + 15 * 60, 'GMT +00:00', 'short', '00:15 AM Jan 31'],
    [midnight + 12 * 3600, 'GMT +00:00', 'full', 'Jan 31, 2017  12:00:00 PM'],
    ['0', 'GMT +00:00', 'full', 'Jan 01, 1970  '],
  ] as const)('shows %j in zone %j, %s, as %j', (time, zone, format, text) => {
    expect(pipe.transform(time, zone, format)).toBe(text);
  });

  it.each([
    [0, 'GMT +00:00'],
    [undefined, 'GMT +00:00'],
    ['', undefined],
    ['soon', 'GMT +00:00'],
    ['soon', undefined],
    [morning, 'GMT'],
    [morning, 'GMT +5:30'],
    [morning, 'GMT +0530'],
  ])('shows nothing for %j in zone %j', (time, zone) => {
    // The number 0 means no time, unlike the text "0" above; a zone must end in two-digit hours, a
    // colon and two-digit minutes.
    expect(pipe.transform(time, zone, 'full')).toBe('');
  });

  it("uses the phone's own zone when none is given", () => {
    // Built from local parts, so the expected text holds in whatever zone the test runs. Month 6
    // is July, as months count from 0.
    const local = new Date(2020, 6, 4, 15, 5, 9).getTime() / 1000;
    expect(pipe.transform(local, '', 'full')).toBe('Jul 04, 2020  03:05:09 PM');
  });
});
