/*
 * Checks the sentences a screen gets for a failed request, and that an answer's body stays out of
 * them except for the reason under `status`. The failures are built by hand, without HTTP.
 */
import { failedWriteText, failureText } from './failure-text';
import { TransportFailure } from './http.provider';
import { isAutomationLimitReached } from './limit-reached';

const refused = (body: string) => new TransportFailure('http', 500, 'Internal Server Error', body);

it('tells how a request failed and nothing of what it held', () => {
  expect(failureText(refused('{"password":"x"}'))).toBe('500 Internal Server Error');
  expect(failureText(new TransportFailure('timeout'))).toBe('Timeout has occurred');
  expect(failureText(new TransportFailure('http', 0))).toBe('No connection');
  expect(failureText({ secret: 1 })).toBe('Connection failed! Please try again.');
});

it('gives the reason of the IoT module where there is one', () => {
  // Only `status` is read as the reason, so other JSON, null, broken JSON and an empty body leave
  // a blank after the lead's comma.
  const cases = [
    ['{"status":"Busy"}', 'Not saved,Busy. Please try later'],
    ['{"code":2076}', 'Not saved,. Please try later'],
    ['null', 'Not saved,. Please try later'],
    ['<p>', 'Not saved,. Please try later'],
    ['', 'Not saved,. Please try later'],
  ] as const;
  for (const [body, text] of cases) expect(failedWriteText('Not saved,', refused(body))).toBe(text);
  expect(isAutomationLimitReached(refused('{"code":2076}'))).toBe(true);
  // The comparison is strict, so the code as text does not count.
  expect(isAutomationLimitReached(refused('{"code":"2076"}'))).toBe(false);
});
