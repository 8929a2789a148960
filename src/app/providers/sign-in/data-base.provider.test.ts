/*
 * Runs DataBaseProvider on the desk phone, whose table and secure store outlive a `start`. The
 * tests compare two views of the row: `row` reads through the provider with passwords revealed,
 * `stored` reads the table as it is. Statements written directly with `sql` bring about states
 * that the provider's own methods would not leave behind.
 */
import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Observable, firstValueFrom } from 'rxjs';

import { deskPhone } from '../../phone/desk/desk-phone';
import { PHONE } from '../../phone/phone';
import { DataBaseProvider, type StatementResult } from './data-base.provider';
import { PasswordCipher } from './password-cipher';

/**
 * The quotes in the name and the password would break a statement that was put together from text
 * instead of bound values.
 */
const RECORD = {
  ontIP: 'gw.home',
  username: "o'neill",
  password: 'first"pass',
  remoteUrl: 'https://remote.example',
  iotUsername: 'iot',
  iotPassword: 'iot-pass',
  userType: 3,
  loggedout: false,
} as const;

describe('DataBaseProvider', () => {
  let database: DataBaseProvider;
  // Operations do nothing until they are subscribed to, which firstValueFrom does.
  const run = (operation: Observable<StatementResult>) => firstValueFrom(operation);
  const row = async () => (await run(database.getAll())).rows?.[0];
  const stored = async () => (await window.deskPhone?.rows('loginData'))?.[0];

  /** A start of the app; what the phone keeps stays. */
  function start(): void {
    // A new injector gives a new provider and cipher, so nothing held in memory carries over.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [{ provide: PHONE, useFactory: () => deskPhone(TestBed.inject(NgZone)) }],
    });
    database = TestBed.inject(DataBaseProvider);
  }

  beforeEach(async () => {
    // Runs before the start, so that no row or key of an earlier test is found.
    localStorage.clear();
    start();
    await run(database.createTable());
  });

  it('keeps one row, with passwords that only this phone can read', async () => {
    expect(await run(database.getAll())).toEqual({ rows: [] });
    // An update of an empty table creates no row; the length checked below would otherwise be
    // wrong.
    await run(database.updateUserLoggedOut());
    await run(database.insertLoginData(RECORD));
    // The second insert replaces the first row.
    await run(database.insertLoginData(RECORD));

    expect(await window.deskPhone?.rows('loginData')).toHaveLength(1);
    const text = JSON.stringify(await stored());
    expect(text).not.toContain('first');
    expect(text).not.toContain(RECORD.iotPassword);

    start();
    await run(database.createTable());
    // Each column comes back as text: 3 as '3', and `loggedout`, which an insert doesn't set, as
    // ''.
    expect(await row()).toEqual({
      ont_ip: 'gw.home',
      username: "o'neill",
      password: 'first"pass',
      remoteUrl: 'https://remote.example',
      iotUsername: 'iot',
      iotPassword: 'iot-pass',
      userType: '3',
      loggedout: '',
    });
  });

  it('protects with one key what is stored at the same time', async () => {
    const protect = (text: string) => TestBed.inject(PasswordCipher).protect(text);
    // Both calls start before a key is stored. Had each made its own, the new cipher below could
    // reveal one text at most.
    const texts = await Promise.all([protect('one'), protect('other')]);
    start();
    const cipher = TestBed.inject(PasswordCipher);
    expect(await Promise.all(texts.map((text) => cipher.reveal(text)))).toEqual(['one', 'other']);
  });

  it('reads the newest row where an older one could not be removed', async () => {
    await run(database.insertLoginData(RECORD));
    // Goes around `insertLoginData` and its removal of older rows, so that two rows stand side by
    // side.
    await window.deskPhone?.sql("INSERT INTO loginData (username) VALUES ('guest')");
    expect(await row()).toMatchObject({ username: 'guest' });
  });

  it('changes only the columns of each statement', async () => {
    await run(database.insertLoginData(RECORD));
    const next = {
      ...RECORD,
      ontIP: 'other',
      username: 'bo',
      password: 'new',
      userType: 1,
    } as const;
    // `next` carries a new `ontIP` as well, which this statement has to leave alone.
    await run(database.updateLoginDataRemoteMode(next));
    expect(await row()).toMatchObject({ ont_ip: 'gw.home', username: 'bo', userType: '1' });
    // An undefined user type is written as '', which clears the '1' of the statement before.
    await run(
      database.updateLoginDataWithoutRemoteUrl({ ...next, userType: undefined, loggedout: true }),
    );
    expect(await row()).toMatchObject({
      ont_ip: 'other',
      password: 'new',
      remoteUrl: RECORD.remoteUrl,
      iotPassword: RECORD.iotPassword,
      userType: '',
      loggedout: 'true',
    });
    await run(database.updateLoginData({ ...RECORD, iotPassword: 'newer' }));
    await run(database.updateUserLoggedOut());
    expect(await row()).toMatchObject({ iotPassword: 'newer', loggedout: 'true' });
  });

  it('reads passwords from before their protection, and signs out when the key is lost', async () => {
    await run(database.insertLoginData(RECORD));
    // Puts unprotected text in both columns; the cipher has to hand it back unchanged.
    await window.deskPhone?.sql("UPDATE loginData SET password = 'clear', iotPassword = 'clear'");
    expect(await row()).toMatchObject({ password: 'clear', iotPassword: 'clear' });

    await run(database.updateLoginData(RECORD));
    // Takes the key away while the protected row stays.
    for (const key of Object.keys(localStorage)) {
      if (key.startsWith('phone.secure.')) localStorage.removeItem(key);
    }
    start();
    // The name survives, but a password that can't be revealed reads as '' and the row as signed
    // out, although the table still says 'false'.
    expect(await row()).toMatchObject({ username: "o'neill", password: '', loggedout: 'true' });
    // A new sign-in protects the password with a key that can be read again, which ends the forced
    // sign-out.
    await run(database.updateLoginDataWithoutRemoteUrl(RECORD));
    expect(await row()).toMatchObject({ password: RECORD.password, loggedout: 'false' });

    // The phone has an entry for the key and can't read it.
    start();
    window.deskPhone?.fail('secureStore.get');
    expect(await row()).toMatchObject({ password: '', loggedout: 'true' });
    // Written while the secure store still refuses to be read. After the repair and another start
    // the password must be readable all the same.
    await run(database.updateLoginDataWithoutRemoteUrl(RECORD));
    window.deskPhone?.repair('secureStore.get');
    start();
    expect(await row()).toMatchObject({ password: RECORD.password, loggedout: 'false' });
  });

  it('delivers a failure as a value without rows and keeps secrets out of the log', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    await window.deskPhone?.sql('DROP TABLE loginData');
    // Neither operation runs while the list is built; each starts in its turn inside the loop.
    for (const operation of [database.getAll(), database.insertLoginData(RECORD)]) {
      const result = await run(operation);
      expect(result.rows).toBeUndefined();
      expect(result.failure).toBeDefined();
    }
    expect(log).toHaveBeenCalledWith(
      'Unable to execute sql: ',
      expect.stringContaining('loginData'),
    );
    // The log has to name the table for a diagnosis without quoting the password that was to be
    // inserted.
    expect(JSON.stringify(log.mock.calls)).not.toContain(RECORD.password);
  });
});
