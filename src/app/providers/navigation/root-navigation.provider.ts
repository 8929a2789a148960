import { Injectable, type Type } from '@angular/core';
import type { IonNav } from '@ionic/angular/ion-nav';
import { Subject } from 'rxjs';

import type { SignInResult } from '../sign-in/login.provider';

const loadTabs = () => import('../../pages/tabs/tabs.page').then((m) => m.TabsPage);

/** Replaces the whole app: the login screen while nobody is signed in, else the tab frame. */
@Injectable({ providedIn: 'root' })
export class RootNavigation {
  private nav: IonNav | undefined;
  /** Counts what has been shown: who waits can tell whether it is still the same. */
  shown = 0;
  /** What an earlier user has left behind ends here. */
  readonly loginShown = new Subject<void>();

  /** The root component hands over its stack. */
  attach(nav: IonNav): void {
    this.nav = nav;
  }

  showLogin(params: { fromLogout?: boolean } = {}): Promise<void> {
    closeDialogs();
    this.loginShown.next();
    return this.show(
      import('../../pages/login/login.page').then((m) => m.LoginPage),
      params,
    );
  }

  showTabs(result: SignInResult): Promise<void> {
    return this.show(loadTabs(), { result });
  }

  /** For the time in which a sign-in runs that leads there. */
  loadTabsAndHome(): void {
    void Promise.allSettled([loadTabs(), import('../../pages/home/home.page')]);
  }

  private async show(page: Promise<Type<unknown>>, params: object): Promise<void> {
    this.shown += 1;
    await this.nav?.setRoot(await page, params);
  }
}

/** Dialogs lie over all pages and would outlive the one that they ask for. */
function closeDialogs(): void {
  const dialogs = document.querySelectorAll<HTMLElement & { dismiss(): Promise<boolean> }>(
    'ion-alert, ion-action-sheet, ion-modal',
  );
  for (const dialog of dialogs) void dialog.dismiss();
}
