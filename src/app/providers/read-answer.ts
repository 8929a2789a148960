import { TransportFailure } from './http.provider';

/** A missing list is an empty one; an answer of another kind is a failed read. */
export function readList<Item extends object>(answer: unknown): Item[] {
  if (answer === null || answer === undefined) return [];
  if (!Array.isArray(answer)) throw new TransportFailure('decoding');
  return answer.filter((item): item is Item => typeof item === 'object' && item !== null);
}

export function readRecord<Item extends object>(answer: unknown): Item {
  if (typeof answer !== 'object' || answer === null || Array.isArray(answer)) {
    throw new TransportFailure('decoding');
  }
  return answer as Item;
}
