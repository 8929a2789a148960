/*
 * Stores the last sign-in in an SQLite table and delivers the outcome of each statement as a
 * value. The public methods pick the columns, `write` turns them into a statement, and `execute`
 * puts it in line behind the one before. `run` then opens the database on first need, protects the
 * two passwords and reads the rows back through `read`. The order of subscription is the order of
 * execution, so `createTable` has to be subscribed to first.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, defer, from } from 'rxjs';

import { PHONE, type SqlRow, type SqlValue, type SqliteDatabase } from '../../phone/phone';
import type { UserType } from '../login-data.provider';
import { PasswordCipher } from './password-cipher';

export interface LoginDataBaseModel {
  ontIP: string;
  username: string;
  password: string;
  remoteUrl: string;
  iotUsername: string;
  iotPassword: string;
  /**
   * Undefined for an account without a known type; it is stored as ''.
   */
  userType: UserType | undefined;
  loggedout: boolean;
}

/** The stored sign-in, every column a text. */
export type LoginRow = Record<(typeof COLUMNS)[number], string>;

/** A statement that failed has no rows. */
export interface StatementResult {
  rows?: LoginRow[];
  failure?: unknown;
}

/**
 * Names the columns for the creation, the SELECT and `read` alike. A table that exists is not
 * altered by the creation, so a name added here would be unknown to it and the SELECT would fail.
 */
const COLUMNS = [
  'ont_ip',
  'username',
  'password',
  'remoteUrl',
  'iotUsername',
  'iotPassword',
  'userType',
  'loggedout',
] as const;

const CREATE = `CREATE TABLE IF NOT EXISTS loginData (${COLUMNS.map((c) => `${c} TEXT`).join(', ')})`;

/** Keeps the last sign-in in a table of one row. No operation ever fails: a failure is delivered. */
@Injectable({ providedIn: 'root' })
export class DataBaseProvider {
  private readonly sqlite = inject(PHONE).sqlite;
  private readonly cipher = inject(PasswordCipher);
  /**
   * One opening shared by the statements; undefined until the first, and again after an opening
   * that failed.
   */
  private database: Promise<SqliteDatabase> | undefined;
  /** Statements run in turn, the creation of the table before all others. */
  private last: Promise<unknown> = Promise.resolve();

  createTable(): Observable<StatementResult> {
    return this.execute(CREATE);
  }

  getAll(): Observable<StatementResult> {
    // An older row may have outlived its removal.
    return this.execute(`SELECT ${COLUMNS.join(', ')} FROM loginData ORDER BY rowid DESC`);
  }

  /**
   * Inserts first and removes afterwards, so a refused insert leaves the earlier row in place.
   * With rows 4 and 5 the removal takes 4. `loggedout` is not set and reads as ''.
   */
  insertLoginData(record: Omit<LoginDataBaseModel, 'loggedout'>): Observable<StatementResult> {
    // A read that failed looks like an empty table: no row that it missed may stay beside this one.
    return this.write(
      (columns) =>
        `INSERT INTO loginData (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
      {
        ont_ip: record.ontIP,
        username: record.username,
        password: record.password,
        remoteUrl: record.remoteUrl,
        iotUsername: record.iotUsername,
        iotPassword: record.iotPassword,
        userType: record.userType,
      },
      'DELETE FROM loginData WHERE rowid < (SELECT MAX(rowid) FROM loginData)',
    );
  }

  updateLoginData(record: LoginDataBaseModel): Observable<StatementResult> {
    return this.write(update, {
      ont_ip: record.ontIP,
      username: record.username,
      password: record.password,
      remoteUrl: record.remoteUrl,
      userType: record.userType,
      iotUsername: record.iotUsername,
      iotPassword: record.iotPassword,
      loggedout: record.loggedout,
    });
  }

  /**
   * Leaves the remote address and the module's account as they are stored.
   */
  updateLoginDataWithoutRemoteUrl(
    record: Pick<LoginDataBaseModel, 'ontIP' | 'username' | 'password' | 'userType' | 'loggedout'>,
  ): Observable<StatementResult> {
    return this.write(update, {
      ont_ip: record.ontIP,
      username: record.username,
      password: record.password,
      userType: record.userType,
      loggedout: record.loggedout,
    });
  }

  /**
   * Leaves the gateway's address alone too.
   */
  updateLoginDataRemoteMode(
    record: Pick<LoginDataBaseModel, 'username' | 'password' | 'userType' | 'loggedout'>,
  ): Observable<StatementResult> {
    return this.write(update, {
      username: record.username,
      password: record.password,
      userType: record.userType,
      loggedout: record.loggedout,
    });
  }

  /**
   * Touches the flag alone, so name and passwords remain in the row. Without a row it changes
   * nothing.
   */
  updateUserLoggedOut(): Observable<StatementResult> {
    return this.write(update, { loggedout: true });
  }

  private write(
    statement: (columns: string[]) => string,
    values: Partial<Record<keyof LoginRow, string | number | boolean | undefined>>,
    after?: string,
  ): Observable<StatementResult> {
    // Column names and bound values come from the same object, so the placeholders and the values
    // keep one order.
    return this.execute(statement(Object.keys(values)), values, after);
  }

  private execute(
    statement: string,
    values: Partial<Record<string, string | number | boolean | undefined>> = {},
    after?: string,
  ): Observable<StatementResult> {
    // Takes its place in line on subscription, not on the call. A second subscription runs the
    // statement again.
    return defer(() => {
      // `run` resolves even when the database refuses, so a failed statement doesn't hold up those
      // behind it.
      const result = this.last.then(() => this.run(statement, values, after));
      this.last = result;
      return from(result);
    });
  }

  private async run(
    statement: string,
    values: Partial<Record<string, string | number | boolean | undefined>>,
    after?: string,
  ): Promise<StatementResult> {
    // A plain browser signs in all the same, for as long as its page stands.
    if (!this.sqlite.available) return { rows: [] };
    let database: SqliteDatabase;
    try {
      database = await (this.database ??= this.sqlite.open('odv.db'));
    } catch (failure) {
      // A kept rejection would fail each later statement; forgetting it lets the next one try to
      // open again.
      this.database = undefined;
      console.error('Unable to open database: ', describe(failure, []));
      return { failure };
    }
    // Declared outside the try, because the catch needs the values to keep them out of the log.
    const bound: SqlValue[] = [];
    try {
      for (const [column, value] of Object.entries(values)) {
        // A missing value becomes '', false becomes 'false' and 3 becomes '3'.
        const text = String(value ?? '');
        const secret = column === 'password' || column === 'iotPassword';
        // Awaited one after the other, which keeps the values in the order of their placeholders.
        bound.push(secret ? await this.cipher.protect(text) : text);
      }
      const rows = await database.run(statement, bound);
      // Reached only when the statement itself succeeded. If this one fails, the result is a
      // failure although the first statement has taken effect.
      if (after) await database.run(after);
      return { rows: await Promise.all(rows.map((row) => this.read(row))) };
    } catch (failure) {
      console.error('Unable to execute sql: ', describe(failure, bound));
      return { failure };
    }
  }

  private async read(stored: SqlRow): Promise<LoginRow> {
    const row = Object.fromEntries(
      COLUMNS.map((column) => [column, String(stored[column] ?? '')]),
    ) as LoginRow;
    // The module's account alone can be left over from a lost key: a new sign-in replaces it.
    row.iotPassword = await this.cipher.reveal(row.iotPassword).catch(() => '');
    // Without its password the row can't sign in, so it is handed out as signed out. The table
    // itself is not changed.
    try {
      row.password = await this.cipher.reveal(row.password);
    } catch {
      row.password = '';
      row.loggedout = 'true';
    }
    return row;
  }
}

/**
 * Has no WHERE, since the table is meant to hold one row. ['username', 'loggedout'] gives "SET
 * username = ?, loggedout = ?".
 */
function update(columns: string[]): string {
  return `UPDATE loginData SET ${columns.map((column) => `${column} = ?`).join(', ')}`;
}

/** What went wrong, unless the database quotes a stored value in it. */
function describe(failure: unknown, values: readonly SqlValue[]): string {
  const text = failure instanceof Error ? failure.message : String(failure);
  // Empty values are left out, because every text contains ''. A message with 'anna' in it is
  // withheld when 'anna' was bound.
  const quotes = values.some((value) => value !== '' && text.includes(String(value)));
  return quotes ? 'the statement was refused' : text;
}
