/*
 * Starts the app and holds its navigation stack. Once the platform is ready, start prepares the
 * screen and the database and chooses the first page; setting rootPage then brings the stack into
 * the template, and the nav setter hands it to RootNavigation. From construction on, pause and
 * resume keep isForeground in the login data up to date.
 */
import { Component, ElementRef, type Type, ViewChild, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';

// Part of the start-up bundle: every start shows it.
import { LoginPage } from './pages/login/login.page';
import { PHONE } from './phone/phone';
import { DataBaseProvider } from './providers/sign-in/data-base.provider';
import { LoginDataProvider } from './providers/login-data.provider';
import { takeFocusAlong } from './providers/navigation/page-focus';
import { RootNavigation } from './providers/navigation/root-navigation.provider';

/**
 * Imported on demand, so the introduction is loaded only by a start that shows it.
 */
const loadIntro = () =>
  import('./pages/introscreen/introscreen.page').then((m) => m.IntroScreenPage);

@Component({
  selector: 'app-root',
  // The stack can miss a root that comes while it is being set up, so it comes with one.
  template: `
    <ion-app>
      @if (rootPage) {
        <ion-nav [root]="rootPage" />
      }
    </ion-app>
  `,
  imports: [IonApp, IonNav],
})
export class MyApp {
  rootPage: Type<unknown> | undefined;

  /**
   * A setter, because the stack does not exist until rootPage is set; Angular calls it when the
   * query's result changes, and with undefined while there is none.
   */
  @ViewChild(IonNav) set nav(nav: IonNav | undefined) {
    if (nav) this.root.attach(nav);
  }

  private readonly phone = inject(PHONE);
  private readonly loginData = inject(LoginDataProvider);
  private readonly database = inject(DataBaseProvider);
  private readonly root = inject(RootNavigation);

  constructor() {
    const { platform } = this.phone;
    platform.pause.subscribe(() => (this.loginData.isForeground = false));
    platform.resume.subscribe(() => (this.loginData.isForeground = true));
    platform.onHardwareBack(0, () => platform.minimize());
    void platform.ready().then(() => this.start());
    takeFocusAlong(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
  }

  createDatabase(): void {
    if (this.phone.sqlite.available) this.database.createTable().subscribe();
  }

  private start(): void {
    this.phone.shell.statusBar('dark');
    this.phone.shell.hideSplash();
    this.createDatabase();
    // Not awaited: the rest of start goes on while the page is being chosen.
    void this.chooseFirstScreen().then((page) => (this.rootPage = page));
    this.loginData.isForeground = true;
  }

  /** The introduction shows until it has been completed once; a plain browser never shows it. */
  private async chooseFirstScreen(): Promise<Type<unknown>> {
    if (!this.phone.platform.isNative) return LoginPage;
    // A read that fails counts as not seen, so the introduction shows and the start goes on. Any
    // stored value, even false, counts as seen.
    const seen = await this.phone.store.get('firstTimeLoading').catch(() => undefined);
    return seen === undefined ? loadIntro() : LoginPage;
  }
}
