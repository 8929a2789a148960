import { Component, inject } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { type Observable, finalize, map, of, switchMap, tap } from 'rxjs';

import { CustomSpinner } from '../../components/custom-spinner/custom-spinner.component';
import { EmptyState } from '../../components/empty-state/empty-state.component';
import { ListEnd } from '../../components/list-end/list-end.component';
import { ListRange } from '../../components/list-end/list-range.directive';
import { PageFrame } from '../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { SlidingRows } from '../../components/sliding-rows/sliding-rows.component';
import { ApiCandy, type ApiKey } from '../../providers/api-candy';
import { Constants } from '../../providers/constants';
import { pageStack } from '../../providers/navigation/page-stack';
import { pageTabBar } from '../../providers/navigation/page-tab-bar';
import { QuestionSheet } from '../../providers/navigation/question-sheet';
import {
  type JsonRecord,
  asRecord,
  readNumber,
  readRecords,
} from '../../providers/transport/answer';
import { HttpMethod, HttpProvider, type RawAnswer } from '../../providers/transport/http.provider';
import { fillPath } from '../../providers/transport/request-path';
import { type NotificationRecord, readNotification } from './notification-record';
import { NotificationRow } from './notification-row.component';

/** Records in one request. */
const SHOW_COUNT = 20;

const GET_NOTIF_HISTRY_FAILED = 'Unable to load notifications. Please try later.';
const DELETE_NOTIF_ITEM_FAILED = 'Unable to delete the notification. Please try later.';

const NONE = 'You will see more notifications here as your devices become active';
const CLEARED = `Your Notifications are cleared. ${NONE}`;

/**
 * The notifications of the home or, opened from a device or a rule, of that one alone. The remote
 * server keeps them, also for a phone that is at home.
 */
@Component({
  selector: 'page-notification-history',
  templateUrl: './notification-history.page.html',
  styles: `
    ion-refresher {
      padding-top: var(--ov-4);
      color: var(--ov-link);
      text-align: center;
    }
  `,
  imports: [
    CustomSpinner,
    EmptyState,
    IonRefresher,
    ListEnd,
    ListRange,
    NotificationRow,
    PageFrame,
    SlidingRows,
  ],
  providers: [ScreenTasks],
})
export class NotificationHistoryPage {
  endPointClientName = '';

  /** Range by range, as they were read. */
  _allNotif: NotificationRecord[][] = [];
  /** Where the server's list goes on after what has been read, counted from 1. */
  _startOffSet = 1;
  _notificationHistoryCount = 0;
  _isScrolledDown = false;
  /** What stands in the place of the rows. */
  _nothing: typeof NONE | typeof CLEARED | undefined;

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly questions = inject(QuestionSheet);
  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();

  /** The list is being read from its start; what is shown stays until that is there. */
  private isStarting = false;
  private readonly deleting = new Set<string>();

  get hasRows(): boolean {
    return this._allNotif.some((range) => range.length > 0);
  }

  get _loadMore(): boolean {
    return this.hasRows && this._startOffSet <= this._notificationHistoryCount;
  }

  ionViewWillEnter(): void {
    this.tabBar.showTabBar();
  }

  ionViewDidEnter(): void {
    this.initNotificationHistory();
  }

  /** What is being deleted goes on being deleted. */
  ionViewDidLeave(): void {
    this.tasks.endReads();
    this.forget();
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** The pulled control goes back once the first records are there. */
  doRefresh(control: HTMLIonRefresherElement): void {
    this.initNotificationHistory(() => void control.complete());
  }

  /** The finger comes near the end of the list. */
  doInfinite(): void {
    if (this.isStarting || this._isScrolledDown || !this._loadMore) return;
    this.readRange(true);
    this.tasks.load(
      this.readCount(),
      () => undefined,
      () => undefined,
      { quiet: true },
    );
  }

  async clearAllNotifications(): Promise<void> {
    if (!(await this.questions.ask(undefined, 'Clear All', 'destructive'))) return;
    this.tasks.send(this.remove(), () => {
      this.forget();
      this._nothing = CLEARED;
    });
  }

  deleteCurrentNotificationItem(notification: NotificationRecord, rows: SlidingRows): void {
    rows.close();
    const { id } = notification;
    if (id === undefined) {
      this.tasks.showErrorDialog(DELETE_NOTIF_ITEM_FAILED);
      return;
    }
    if (this.deleting.has(id)) return;
    this.deleting.add(id);
    this.tasks.send(
      this.remove({ notificationID: [id] }).pipe(finalize(() => this.deleting.delete(id))),
      () => this.deleteFromLocal(id),
      DELETE_NOTIF_ITEM_FAILED,
    );
  }

  private forget(): void {
    this._allNotif = [];
    this._startOffSet = 1;
    this._notificationHistoryCount = 0;
    this._nothing = undefined;
  }

  private initNotificationHistory(ended?: () => void): void {
    this.tasks.endReads();
    this.isStarting = true;
    const read = this.readCount().pipe(
      switchMap((count) =>
        (count > 0 ? this.readRecords(1) : of([])).pipe(
          tap(() => {
            this.forget();
            this._notificationHistoryCount = count;
          }),
        ),
      ),
      finalize(() => {
        this.isStarting = false;
        ended?.();
      }),
    );
    this.show(read, ended !== undefined);
  }

  private readRange(quiet: boolean): void {
    this.tasks.endReads();
    this._isScrolledDown = true;
    const read = this.readRecords(this._startOffSet);
    this.show(read.pipe(finalize(() => (this._isScrolledDown = false))), quiet);
  }

  private show(read: Observable<NotificationRecord[]>, quiet: boolean): void {
    const append = (records: NotificationRecord[]) => {
      // What came in meanwhile has moved some records into the next range once more.
      const known = new Set(this._allNotif.flat().map(({ id }) => id));
      this._allNotif.push(records.filter(({ id }) => id === undefined || !known.has(id)));
      this._startOffSet += records.length;
      if (!this.hasRows) this._nothing = NONE;
    };
    this.tasks.load(read, append, GET_NOTIF_HISTRY_FAILED, { quiet });
  }

  /** The server's list has moved up by one, and with it what is still to be read. */
  private deleteFromLocal(id: string): void {
    const isNamed = (notification: NotificationRecord) => notification.id === id;
    const range = this._allNotif.find((records) => records.some(isNamed));
    if (!range) return;
    range.splice(range.findIndex(isNamed), 1);
    this._startOffSet -= 1;
    this._notificationHistoryCount -= 1;
    const isMore = this._startOffSet <= this._notificationHistoryCount;
    if (isMore && (this._isScrolledDown || !this.hasRows)) this.readRange(this.hasRows);
    else if (!this.hasRows) this._nothing = CLEARED;
  }

  private readCount(): Observable<number> {
    return this.read('getNotificationHistoryCount').pipe(
      map((answer) => readNumber(asRecord(answer)['count']) ?? 0),
      tap((count) => (this._notificationHistoryCount = count)),
    );
  }

  private readRecords(first: number): Observable<NotificationRecord[]> {
    return this.read('getNotificationHistory', `start=${first}&end=${first + SHOW_COUNT - 1}`).pipe(
      map((answer) => readRecords<JsonRecord>(answer).map(readNotification)),
    );
  }

  private read(key: HistoryKey, range?: string): Observable<unknown> {
    const path = this.pathOf(key);
    const query = range && `${path?.includes('?') ? '&' : '?'}${range}`;
    return this.http.execute({
      relativeUrl: path && path + (query ?? ''),
      method: HttpMethod.GET,
      callingMode: Constants.CALL_REMOTE,
    });
  }

  /** Without a body, everything that the page lists. */
  private remove(body?: object): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: this.pathOf('getNotificationHistory'),
      method: HttpMethod.PUT,
      callingMode: Constants.CALL_REMOTE,
      body,
    });
  }

  private pathOf(key: HistoryKey): string | undefined {
    if (!this.endPointClientName) return this.apiCandy.getApiUrl(key);
    const pattern = this.apiCandy.getApiUrl(`${key}OfEP`);
    const path = fillPath(pattern, '<replacewithendpoint>', this.endPointClientName);
    // In a query, a plus means a blank.
    return path?.replaceAll('+', '%2B');
  }
}

type HistoryKey = Extract<ApiKey, 'getNotificationHistory' | 'getNotificationHistoryCount'>;
