import { TestBed } from '@angular/core/testing';

import { PHONE } from '../../phone/phone';
import { RootNavigation } from '../../providers/navigation/root-navigation.provider';
import { IntroScreenPage } from './introscreen.page';

describe('IntroScreenPage', () => {
  it.each([
    ['stored', () => Promise.resolve()],
    ['refused', () => Promise.reject(new Error('full'))],
  ])('leads to the login screen once when the flag is %s', async (_, write) => {
    const set = vi.fn(write);
    const transition = new Promise<void>(() => undefined);
    const showLogin = vi.fn(() => transition);
    vi.spyOn(console, 'debug').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [
        { provide: PHONE, useValue: { store: { set } } },
        { provide: RootNavigation, useValue: { showLogin } },
      ],
    });
    const { nativeElement } = TestBed.createComponent(IntroScreenPage);
    const done = (nativeElement as HTMLElement).querySelector<HTMLElement>('.introButton');

    done?.click();
    done?.click();

    await vi.waitFor(() => expect(showLogin).toHaveBeenCalledExactlyOnceWith());
    expect(set).toHaveBeenCalledExactlyOnceWith('firstTimeLoading', false);
  });
});
