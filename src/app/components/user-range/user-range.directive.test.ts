import { CUSTOM_ELEMENTS_SCHEMA, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { UserRange } from './user-range.directive';

@Component({
  template: '<ion-range [setting]="setting()" (settled)="settled.push($event)" />',
  imports: [UserRange],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
})
class Host {
  readonly setting = signal<number | undefined>(40);
  readonly settled: number[] = [];
}

/** Like the real range, it tells of every change with "ionInput", its own and the app's. */
function setUp() {
  const fixture = TestBed.createComponent(Host);
  const element = fixture.nativeElement as HTMLElement;
  const range = element.querySelector<HTMLIonRangeElement>('ion-range');
  if (!range) throw new Error('no range');
  let current: unknown;
  Object.defineProperty(range, 'value', {
    get: () => current,
    set: (value: unknown) => {
      current = value;
      range.dispatchEvent(new CustomEvent('ionInput'));
    },
  });
  const tell = (...names: string[]) =>
    names.forEach((name) => range.dispatchEvent(new Event(name)));
  const set = (value: number) => {
    fixture.componentInstance.setting.set(value);
    fixture.detectChanges();
  };
  fixture.detectChanges();
  return { fixture, range, tell, set, settled: fixture.componentInstance.settled };
}

describe('UserRange', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('keeps quiet about what the app sets', () => {
    const { range, set, settled } = setUp();
    set(60);
    vi.advanceTimersByTime(1000);
    expect(range.value).toBe(60);
    expect(settled).toEqual([]);
  });

  it('reports a drag once for each rest', () => {
    const { range, tell, settled } = setUp();
    tell('ionKnobMoveStart');
    range.value = 42;
    vi.advanceTimersByTime(199);
    range.value = 44;
    vi.advanceTimersByTime(200);
    expect(settled).toEqual([44]);

    tell('ionChange', 'ionKnobMoveEnd');
    vi.advanceTimersByTime(1000);
    expect(settled).toEqual([44]);
  });

  it('reports a tap on the bar', () => {
    const { range, tell, settled } = setUp();
    range.value = 10;
    tell('ionChange', 'ionKnobMoveEnd');
    vi.advanceTimersByTime(200);
    expect(settled).toEqual([10]);
  });

  it('does not let the app take over what the user is setting', () => {
    const { range, tell, set, settled } = setUp();
    tell('ionKnobMoveStart');
    range.value = 70;
    set(5);
    tell('ionChange', 'ionKnobMoveEnd');
    set(6);
    vi.advanceTimersByTime(200);
    expect(settled).toEqual([70]);
    set(7);
    expect(range.value).toBe(7);
  });

  it('keeps quiet about a drag that ends with its tile', () => {
    const { fixture, range, tell, settled } = setUp();
    tell('ionKnobMoveStart');
    range.value = 10;
    fixture.destroy();
    vi.advanceTimersByTime(1000);
    expect(settled).toEqual([]);
  });

  it('goes back when the screen does not take over what the user has set', () => {
    const { range, tell, settled } = setUp();
    range.value = 70;
    tell('ionChange', 'ionKnobMoveEnd');
    vi.advanceTimersByTime(200);
    expect(settled).toEqual([70]);
    expect(range.value).toBe(40);
  });

  it('still reports when the screen closes at once', () => {
    const { fixture, range, tell, settled } = setUp();
    range.value = 10;
    tell('ionChange');
    fixture.destroy();
    vi.advanceTimersByTime(1000);
    expect(settled).toEqual([10]);
  });
});
