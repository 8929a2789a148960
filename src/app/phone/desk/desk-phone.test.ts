import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { deskPhone } from './desk-phone';

describe('deskPhone', () => {
  /** A reload of the page: a new phone on the same storage. */
  const start = () => {
    const phone = deskPhone(TestBed.inject(NgZone));
    return { phone, hand: window.deskPhone! };
  };

  beforeEach(() => localStorage.clear());

  it('keeps database, stores and settings across a restart', async () => {
    const before = start();
    const database = await before.phone.sqlite.open('odv.db');
    await database.run('create table loginData (username text, userType text)');
    await database.run('insert into loginData values (?, ?)', ["O'Hara é", null]);
    await before.phone.store.set('firstTimeLoading', false);
    await before.phone.secureStore.set('key', 'secret');
    before.hand.set({ kind: 'ios', network: 'mobile' });

    const { phone, hand } = start();
    expect(await hand.rows('loginData')).toEqual([{ username: "O'Hara é", userType: null }]);
    expect(await phone.store.get('firstTimeLoading')).toBe(false);
    expect(await phone.store.get('other')).toBeUndefined();
    expect(await phone.secureStore.get('key')).toBe('secret');
    expect([phone.platform.kind, phone.network.kind]).toEqual(['ios', 'mobile']);
  });

  it('works where the browser keeps nothing', async () => {
    vi.stubGlobal('localStorage', undefined);
    const { phone } = start();
    await phone.store.set('firstTimeLoading', false);
    expect(await phone.store.get('firstTimeLoading')).toBe(false);
    vi.unstubAllGlobals();
  });

  it('is on Wi-Fi at a desk without a network', () => {
    const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    expect(start().phone.network.kind).toBe('wifi');
    online.mockRestore();
  });

  it('tells a change of network inside the zone, a direct one as a new connection', () => {
    const { phone, hand } = start();
    const events: string[] = [];
    const note = (event: string) => () => events.push(`${event} ${NgZone.isInAngularZone()}`);
    phone.network.connect.subscribe(note('connect'));
    phone.network.disconnect.subscribe(note('disconnect'));

    for (const kind of ['mobile', 'mobile', 'none', 'wifi'] as const) hand.setNetwork(kind);
    expect(events).toEqual(['connect true', 'disconnect true', 'connect true']);
  });

  it('lets an operation fail until it is repaired, and holds a push token back', async () => {
    const { phone, hand } = start();
    hand.fail('store.set');
    await expect(phone.store.set('a', true)).rejects.toThrow();
    hand.repair('store.set');
    await phone.store.set('a', true);
    expect(hand.store).toEqual({ a: true });

    hand.set({ pushToken: null });
    const token = phone.push.token();
    hand.set({ pushToken: 'late' });
    expect(await token).toBe('late');
  });
});
