/*
 * Loads sql.js on demand, restores a database from its base64 text in the given storage and runs
 * statements on it in memory. After a statement that does not begin with SELECT, the whole
 * database is exported, encoded and stored under its name, where the next opening finds it.
 */
import type { Database } from 'sql.js';

import type { SqlRow, SqlValue, SqliteDatabase } from '../phone';
import type { DeskStorage } from './desk-storage';

/** A SQLite database in the page, written back to the browser's storage after every change. */
export async function openDeskDatabase(
  name: string,
  storage: DeskStorage,
): Promise<SqliteDatabase> {
  const [{ default: start }, { default: wasmBinary }] = await Promise.all([
    import('sql.js'),
    import('sql.js/dist/sql-wasm-browser.wasm'),
  ]);
  const { Database } = await start({ wasmBinary: wasmBinary.buffer });
  const database = new Database(fromText(storage.get(name)));
  return {
    run: async (statement, values = []) => {
      const rows = select(database, statement, values);
      if (!/^\s*select\b/i.test(statement)) storage.set(name, toText(database.export()));
      return rows;
    },
  };
}

function select(database: Database, statement: string, values: readonly SqlValue[]): SqlRow[] {
  const prepared = database.prepare(statement, [...values]);
  try {
    const rows: SqlRow[] = [];
    while (prepared.step()) rows.push(prepared.getAsObject() as SqlRow);
    return rows;
  } finally {
    prepared.free();
  }
}

function toText(bytes: Uint8Array): string {
  let text = '';
  for (const byte of bytes) text += String.fromCharCode(byte);
  return btoa(text);
}

function fromText(text: unknown): Uint8Array | undefined {
  // Without a stored text the result is undefined, and sql.js then starts an empty database.
  return typeof text === 'string' ? Uint8Array.from(atob(text), (c) => c.charCodeAt(0)) : undefined;
}
