import {
  type AfterViewInit,
  Component,
  DestroyRef,
  ElementRef,
  type OnInit,
  type QueryList,
  type Type,
  ViewChild,
  ViewChildren,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonNav } from '@ionic/angular/ion-nav';
import { IonTab } from '@ionic/angular/ion-tab';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabs } from '@ionic/angular/ion-tabs';
import { Subscription } from 'rxjs';

import { LoadingComponent } from '../../components/loading/loading.component';
import { MessageBanner } from '../../components/message-banner/message-banner.component';
import { PHONE } from '../../phone/phone';
import { AppEvents } from '../../providers/app-events.provider';
import { Constants } from '../../providers/constants';
import { ErrorParser } from '../../providers/transport/error-parser';
import { TransportFailure } from '../../providers/transport/http.provider';
import { LoginDataProvider } from '../../providers/login-data.provider';
import { LoginProvider, type SignInResult } from '../../providers/sign-in/login.provider';
import { SignInTurn } from '../../providers/sign-in/sign-in-attempt';
import { goBack } from '../../providers/navigation/page-stack';
import { SignOutProvider } from '../../providers/sign-in/sign-out.provider';

interface Tab {
  id: string;
  icon: string;
  label: string;
  isShown(): boolean;
  load(): Promise<Type<unknown>>;
  /** Set when the tab is first selected. */
  root?: Type<unknown>;
}

/** The frame in which a signed-in user moves; it also keeps the sign-in alive. */
@Component({
  selector: 'page-tabs',
  templateUrl: './tabs.page.html',
  imports: [IonIcon, IonNav, IonTab, IonTabBar, IonTabs, LoadingComponent, MessageBanner],
})
export class TabsPage implements OnInit, AfterViewInit {
  /** What the sign-in that led here delivered. */
  result: SignInResult = {};

  isLoading = false;
  _errorMsg = '';

  @ViewChild(IonTabs) tabRef!: IonTabs;
  @ViewChildren(IonNav) private stacks!: QueryList<IonNav>;

  readonly tabs: readonly Tab[] = [
    {
      id: 'iotHome',
      icon: 'ovHome',
      label: 'Home',
      isShown: () => this.isUser(Constants.IOT_ADMIN, Constants.IOT_USER),
      load: () => import('../home/home.page').then((m) => m.HomePage),
    },
    {
      id: 'rgHome',
      icon: 'ovHome',
      label: 'Home',
      isShown: () => this.isUser(Constants.RG_ADMIN, Constants.RG_USER),
      load: () =>
        import('../rg/dashboard-devices/dashboard-devices.page').then(
          (m) => m.RGDashboardDevicesPage,
        ),
    },
    {
      id: 'rg',
      icon: 'ovWifi',
      label: 'Gateway',
      isShown: () => !this.loginData.remoteMode && !this.isUser(Constants.IOT_USER),
      load: () => import('../rg/network/network.page').then((m) => m.RgNetworkPage),
    },
    {
      id: 'automationPage',
      icon: 'ovAuto',
      label: 'Automations',
      isShown: () => this.isUser(Constants.IOT_ADMIN),
      load: () =>
        import('../automation/automation-list/automation-list.page').then(
          (m) => m.AutomationListPage,
        ),
    },
    {
      id: 'notificationPage',
      icon: 'ovChat',
      label: 'Notifications',
      isShown: () => this.isUser(Constants.IOT_ADMIN),
      load: () =>
        import('../notification-history/notification-history.page').then(
          (m) => m.NotificationHistoryPage,
        ),
    },
    {
      id: 'profilePage',
      icon: 'ovProfile',
      label: 'Profile',
      isShown: () => true,
      load: () => import('../profile/profile.page').then((m) => m.ProfilePage),
    },
  ];

  private readonly loginData = inject(LoginDataProvider);
  private readonly login = inject(LoginProvider);
  private readonly turn = inject(SignInTurn);
  private readonly signOut = inject(SignOutProvider);
  private readonly errorParser = inject(ErrorParser);
  private readonly events = inject(AppEvents);
  private readonly phone = inject(PHONE);
  private readonly destroyed = inject(DestroyRef);
  private readonly frame = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  shownTab: Tab | undefined;
  /** The page on top of each tab, from the moment at which it begins to come in. */
  private readonly topPages = new Map<string, Element>();
  /** What pages have said about the tab bar. */
  private readonly tabBarWishes = new WeakMap<Element, boolean>();
  private _disconnectEvent = Subscription.EMPTY;
  private _connectEvent = Subscription.EMPTY;

  /** The page in view decides; one that has said nothing does as the page beneath it. */
  get isTabBarShown(): boolean {
    let page = this.pageInView;
    while (page && !this.tabBarWishes.has(page)) page = page.previousElementSibling;
    return !page || this.tabBarWishes.get(page) === true;
  }

  ngOnInit(): void {
    this.followPages();
    this.subscribeNetworkEvents();
    const { error, errorMessage } = this.result;
    if (error) this.parseAndShowError(error);
    else if (errorMessage) this.showError(errorMessage);
  }

  ngAfterViewInit(): void {
    // The tab set has just selected its very first tab, offered or not.
    this.selectFirstTab();
  }

  subscribeNetworkEvents(): void {
    const { platform, shell, network } = this.phone;
    const subscriptions = new Subscription();
    subscriptions.add(this.events.subscribe('hideTabBar', (page) => this.hideTabBar(page)));
    subscriptions.add(this.events.subscribe('showTabBar', (page) => this.showTabBar(page)));
    subscriptions.add(
      platform.resume.subscribe(() => {
        shell.lockOrientation('portrait');
        if (!this.isLoading && this.loginData.connectDomvaro) this.connectDomvaro();
      }),
    );
    subscriptions.add(
      this.events.subscribe(Constants.EVENT_NETWORK_UNSUBSCRIBE, () =>
        this.unSubscribeNetworkEvents(),
      ),
    );
    this._disconnectEvent = network.disconnect.subscribe(() => {
      this._errorMsg = Constants.NO_CONNECTION_ERROR;
    });
    // Somebody else's sign-in can have gone well before the one that is due.
    subscriptions.add(
      this.turn.settled.subscribe((isSettled) => {
        if (isSettled && this._errorMsg === Constants.NO_CONNECTION_ERROR) this.messageDone();
      }),
    );
    this._connectEvent = this.turn.due.subscribe(() => this.connectDomvaro());
    subscriptions.add(platform.onHardwareBack(1, () => void this.goBack()));
    this.destroyed.onDestroy(() => {
      subscriptions.unsubscribe();
      this.unSubscribeNetworkEvents();
    });
  }

  unSubscribeNetworkEvents(): void {
    this._disconnectEvent.unsubscribe();
    this._connectEvent.unsubscribe();
  }

  /** Signs in again from the stored row while the panel covers the tabs. */
  connectDomvaro(): void {
    this.showLoading();
    this.login
      .trySilentLogin()
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (result) => {
          this.hideLoading();
          this.handleResult(result);
        },
        error: () => this.hideLoading(),
      });
  }

  parseAndShowError(error: TransportFailure): void {
    this.showError(this.errorParser.parse(error));
    if (error.status === 401) this.logout();
  }

  showError(message: string): void {
    this._errorMsg = message;
    this.hideLoading();
  }

  messageDone(): void {
    this._errorMsg = '';
  }

  showLoading(): void {
    this.isLoading = true;
  }

  hideLoading(): void {
    this.isLoading = false;
  }

  hideTabBar(page = this.pageInView): void {
    if (page) this.tabBarWishes.set(page, false);
  }

  showTabBar(page = this.pageInView): void {
    if (page) this.tabBarWishes.set(page, true);
  }

  logout(): void {
    void this.signOut.logout();
  }

  select(tab: Tab): void {
    if (tab === this.shownTab && tab.id === 'iotHome') this.events.publish('homeTapped');
    void this.tabRef.select(tab.id);
  }

  /** The tab set has chosen a tab: its page comes with the first choice, its hooks with each. */
  async changeTab(id: string): Promise<void> {
    const tab = this.tabs.find((candidate) => candidate.id === id);
    const previous = this.shownTab;
    if (!tab || tab === previous || !tab.isShown()) return;
    this.shownTab = tab;
    if (previous) tell(this.topPages.get(previous.id), 'ionViewWillLeave', 'ionViewDidLeave');
    tell(this.topPages.get(id), 'ionViewWillEnter', 'ionViewDidEnter');
    tab.root ??= await tab.load();
  }

  private handleResult(result: SignInResult): void {
    if (this.login.firstTimeUser) {
      if (result.errorMessage) this.showError(result.errorMessage);
    } else if (result.error) {
      this.parseAndShowError(result.error);
    } else if (result.errorMessage) {
      this.showError(result.errorMessage);
    } else if (!this.loginData.loggedout) {
      this.messageDone();
      this.selectFirstTab();
      this.events.publish(Constants.EVENT_PAGE_REFRESH_SUBSCRIBE);
    }
  }

  private selectFirstTab(): void {
    const first = this.tabs.find((tab) => tab.isShown());
    if (first && first !== this.shownTab) void this.tabRef.select(first.id);
  }

  private get pageInView(): Element | null | undefined {
    return this.shownTab && this.topPages.get(this.shownTab.id);
  }

  /** Stacks tell only the pages themselves which one comes in. */
  private followPages(): void {
    const onPage = (hook: string, run: (page: Element, tab: string) => void) => {
      const listener = ({ target }: Event) => {
        const tab = target instanceof Element && target.closest('ion-tab')?.tab;
        if (tab) run(target, tab);
      };
      this.frame.addEventListener(hook, listener, { capture: true });
    };
    onPage('ionViewWillEnter', (page, tab) => this.topPages.set(tab, page));
    // A page that opens while another tab is tapped is not in view after all.
    onPage('ionViewDidEnter', (page, tab) => {
      setTimeout(() => {
        if (tab !== this.shownTab?.id) tell(page, 'ionViewWillLeave', 'ionViewDidLeave');
      });
    });
  }

  private isUser(...types: number[]): boolean {
    return types.includes(Number(this.loginData.userType));
  }

  private stackOf(tab: Tab): IonNav | undefined {
    return this.stacks.get(this.tabs.filter(({ root }) => root).indexOf(tab));
  }

  /**
   * Android's back button does what the page's own back control does, goes back from a page without
   * one, or leaves the app.
   */
  private async goBack(): Promise<void> {
    const stack = this.shownTab && this.stackOf(this.shownTab);
    const page = (await stack?.getActive())?.element;
    if (this.isLoading || !(await stack?.canGoBack())) {
      this.phone.platform.minimize();
      return;
    }
    const control = page?.querySelector<HTMLElement>(
      'ion-header :is([slot="start"] :is(ion-button, button), [data-back])',
    );
    if (control) control.click();
    else if (stack) await goBack(stack);
  }
}

/** A change of tab moves no page of a stack, so the stack does not tell them. */
function tell(page: Element | undefined, ...hooks: string[]): void {
  for (const hook of hooks) page?.dispatchEvent(new CustomEvent(hook));
}
