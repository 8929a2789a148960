import { upTimeText } from './up-time';

const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];

it.each([
  [-2, '0 second'],
  [0, '0 second'],
  [59, '59 seconds'],
  [MINUTE, '1 minute 0 second'],
  [HOUR - 1, '59 minutes 59 seconds'],
  [HOUR, '0 day 1 hour 0 minute 0 second'],
  [HOUR + MINUTE, '1 hour 1 minute 0 second'],
  [2 * HOUR, '0 day 2 hours 0 minute 0 second'],
  [DAY - 1, '23 hours 59 minutes 59 seconds'],
  [DAY, '1 day 0 hour 0 minute 0 second'],
  [DAY + HOUR + MINUTE + 1, '1 day 1 hour 1 minute 1 second'],
  [2 * DAY, '2 days 0 hour 0 minute 0 second'],
])('tells %i seconds as "%s"', (seconds, text) => {
  expect(upTimeText(seconds * 1000)).toBe(`${text} `);
});
