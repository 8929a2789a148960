import { type MonoTypeOperatorFunction, map } from 'rxjs';

import { type RawAnswer, TransportFailure } from './http.provider';

export type JsonRecord = Readonly<Record<string, unknown>>;

export function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function asRecord(value: unknown): JsonRecord {
  return isRecord(value) ? value : {};
}

/** undefined for anything but JSON text. */
export function parseJson(text: unknown): unknown {
  if (typeof text !== 'string') return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** What the IoT module says of a request that it refused; empty when it says nothing. */
export function readFailure(failure: unknown): JsonRecord {
  return asRecord(failure instanceof TransportFailure ? parseJson(failure.body) : undefined);
}

/** An answer of another kind is a failed read. */
export function readRecord(answer: unknown): JsonRecord {
  if (!isRecord(answer)) throw new TransportFailure('decoding');
  return answer;
}

/**
 * The records of a list, as the type that the other side documents. A missing list is an empty one;
 * entries that are no records are left out.
 */
export function readRecords<Entry extends object>(list: unknown): Entry[] {
  if (list === undefined || list === null) return [];
  if (!Array.isArray(list)) throw new TransportFailure('decoding');
  return list.filter(isRecord) as Entry[];
}

/** The records of one of an answer's lists. */
export function readList<Entry extends object>(answer: unknown, member: string): Entry[] {
  return readRecords(readRecord(answer)[member]);
}

/** A post that was answered and not carried out. */
export class Refusal extends Error {
  override readonly name = 'Refusal';

  constructor(
    /** What the answer gave as its result. */
    readonly result: unknown,
  ) {
    super('refused');
  }
}

/**
 * Which answers to a post count as success: "unless refused" all but those whose `result` is a
 * number other than 0; "json" the same, and the body must be JSON; "zero" only the `result` 0.
 */
export type SuccessRule = 'unless refused' | 'json' | 'zero';

/** Sends the refusal of a post down the failure path: `operate(…).pipe(failWhenRefused())`. */
export function failWhenRefused(
  rule: SuccessRule = 'unless refused',
): MonoTypeOperatorFunction<RawAnswer> {
  return map((answer) => {
    const body = parseJson(answer.body);
    if (rule === 'json' && body === undefined) throw new TransportFailure('decoding');
    const { result } = asRecord(body);
    const refused = rule === 'zero' ? result !== 0 : typeof result === 'number' && result !== 0;
    if (refused) throw new Refusal(result);
    return answer;
  });
}
