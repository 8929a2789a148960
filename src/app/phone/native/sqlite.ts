import { CapacitorSQLite } from '@capacitor-community/sqlite';

import type { NativeKind, SqlRow, Sqlite, SqliteDatabase } from '../phone';
import { inTurn } from '../../in-turn';

/** Where earlier versions of the app kept their database. */
const EARLIER_FOLDER: Readonly<Record<NativeKind, string>> = {
  android: 'default',
  ios: 'Library/LocalDatabase',
};

export function nativeSqlite(kind: NativeKind): Sqlite {
  return {
    available: true,
    open: (name) => openDatabase(name, EARLIER_FOLDER[kind]),
  };
}

async function openDatabase(name: string, earlierFolder: string): Promise<SqliteDatabase> {
  // The plug-in adds an ending of its own to every file name; a file without it is taken over once.
  await CapacitorSQLite.moveDatabasesAndAddSuffix({
    folderPath: earlierFolder,
    dbNameList: [name],
  }).catch(() => undefined);

  const database = name.replace(/\.db$/, '');
  const connection = { database, readonly: false };
  // After a reload of the web view the connection is still there.
  await CapacitorSQLite.createConnection({
    ...connection,
    version: 1,
    encrypted: false,
    mode: 'no-encryption',
  }).catch(() => undefined);
  await CapacitorSQLite.open(connection);

  const next = inTurn();
  return {
    run: (statement, values = []) =>
      next(async () => {
        const request = { ...connection, statement, values: [...values] };
        if (/^\s*select\b/i.test(statement)) {
          const { values: rows = [] } = await CapacitorSQLite.query(request);
          return (rows as SqlRow[]).filter((row) => !('ios_columns' in row));
        }
        await CapacitorSQLite.run({ ...request, transaction: false });
        return [];
      }),
  };
}
