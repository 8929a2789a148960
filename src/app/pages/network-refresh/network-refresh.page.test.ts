import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';

import { registerIcons } from '../../icons';
import { NetworkRefreshPage } from './network-refresh.page';

describe('NetworkRefreshPage', () => {
  beforeAll(registerIcons);
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('offers DONE a minute after it was entered, tab changes included', () => {
    TestBed.configureTestingModule({ providers: [{ provide: IonNav, useValue: {} }] });
    const page = TestBed.createComponent(NetworkRefreshPage);
    const done = () => {
      page.changeDetectorRef.detectChanges();
      return (page.nativeElement as HTMLElement).querySelector('button')?.textContent;
    };

    page.componentInstance.ionViewDidEnter();
    vi.advanceTimersByTime(59_999);
    expect(done()).toBeUndefined();
    page.componentInstance.ionViewDidEnter();
    vi.advanceTimersByTime(1);
    expect(done()).toBe('DONE');
  });

  it('leaves no timer behind', () => {
    TestBed.configureTestingModule({ providers: [{ provide: IonNav, useValue: {} }] });
    const page = TestBed.createComponent(NetworkRefreshPage);
    page.componentInstance.ionViewDidEnter();
    page.destroy();
    expect(vi.getTimerCount()).toBe(0);
  });
});
