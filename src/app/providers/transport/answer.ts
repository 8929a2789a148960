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

/** The records of an answer that is a list, as the type that the other side documents. */
export function readRecords<Entry extends object>(answer: unknown): Entry[] {
  if (!Array.isArray(answer)) throw new TransportFailure('decoding');
  return readEntries(answer);
}

/** The records of one of an answer's lists; a missing list is an empty one. */
export function readList<Entry extends object>(answer: unknown, member: string): Entry[] {
  return readRecords(readRecord(answer)[member] ?? []);
}

/** Like `readList`, for lists that go by their places: an odd entry keeps its own. */
export function readPlaces<Entry extends object = JsonRecord>(
  answer: unknown,
  member: string,
): Entry[] {
  const list = readRecord(answer)[member] ?? [];
  if (!Array.isArray(list)) throw new TransportFailure('decoding');
  return list.map(asRecord) as Entry[];
}

/** The records of a list inside a record that shows without it too: never a failed read. */
export function readEntries<Entry extends object = JsonRecord>(list: unknown): Entry[] {
  return Array.isArray(list) ? (list.filter(isRecord) as Entry[]) : [];
}

/** A text, also one that came as a number. */
export function readText(value: unknown): string | undefined {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
}

/** A number, also one that came as text. */
export function readNumber(value: unknown): number | undefined {
  const isNumber = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  return isNumber && Number.isFinite(Number(value)) ? Number(value) : undefined;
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
 * number other than 0; "json" the same, and the body must be JSON; "zero" only the `result` 0;
 * "zero or nothing" an empty body too.
 */
export type SuccessRule = 'unless refused' | 'json' | 'zero' | 'zero or nothing';

/** Sends the refusal of a post down the failure path. */
export function failWhenRefused(
  rule: SuccessRule = 'unless refused',
): MonoTypeOperatorFunction<RawAnswer> {
  return map((answer) => {
    if (rule === 'zero or nothing' && !answer.body) return answer;
    const body = parseJson(answer.body);
    if (rule !== 'unless refused' && body === undefined) throw new TransportFailure('decoding');
    const { result } = asRecord(body);
    const refused = rule.startsWith('zero')
      ? result !== 0
      : typeof result === 'number' && result !== 0;
    if (refused) throw new Refusal(result);
    return answer;
  });
}
