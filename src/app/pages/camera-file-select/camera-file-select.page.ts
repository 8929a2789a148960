import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  type Observable,
  Subscription,
  finalize,
  firstValueFrom,
  from,
  of,
  switchMap,
  tap,
  throwError,
  timer,
} from 'rxjs';

import { EmptyState } from '../../components/empty-state/empty-state.component';
import { PageFrame } from '../../components/page-frame/page-frame.component';
import { SingleTap } from '../../components/single-tap/single-tap.directive';
import { PHONE } from '../../phone/phone';
import { CustomDate } from '../../pipes/custom-date.pipe';
import { type Device, instanceOf } from '../../providers/devices/device';
import { cameraAddress, cameraHosts } from '../../providers/devices/kinds/cameras';
import { LoginDataProvider } from '../../providers/login-data.provider';
import { pageStack } from '../../providers/navigation/page-stack';
import { pageTabBar } from '../../providers/navigation/page-tab-bar';
import { QuestionSheet } from '../../providers/navigation/question-sheet';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import {
  type CameraRecord,
  type DayGroup,
  type ListedRecord,
  createDayGroupedRecords,
  toCameraRecord,
} from './camera-record';
import { CameraSignIn } from './camera-sign-in';
import { RecordFiles } from './record-files';
import { RecordSelection } from './record-selection';
import {
  type RecordSource,
  attachDomain,
  cameraSource,
  escapeAddress,
  fileNameOf,
} from './record-source';

const DELETE_UPPER_LIMIT = 100;
const MAIN_TITLE = ' Videos & Photos ';
const EDIT_PAGE_TITLE = ' Selected ';
const SELECT_RECORDS = ' SELECT ITEMS ';

const ALBUM = 'OlvenuHome';
/** A quick answer needs no spinner. */
const LOADER_DELAY = 100;
/** The phone's own question takes the app away for a moment, and its return would sign in anew. */
const SIGN_IN_HOLD = 2000;

/** The recordings of one camera, day by day: to play, to save on the phone and to delete. */
@Component({
  selector: 'page-camera-file-select',
  templateUrl: './camera-file-select.page.html',
  styleUrl: './camera-file-select.page.scss',
  imports: [CustomDate, EmptyState, PageFrame, SingleTap],
  providers: [CameraSignIn, RecordFiles],
})
export class CameraFileSelectPage implements OnInit {
  endPointClientName = '';
  deviceData!: Device;

  /** null until it is known that the remote server keeps the recordings. */
  _remoteSubscription: true | null = null;
  selection = new RecordSelection();
  isThisPageEditable = false;
  isLoading = true;
  isError = false;
  errorMsg = '';
  pageTitle = MAIN_TITLE;
  filecount = false;
  showOnNoFiles = false;
  showDownloadMsg = false;

  private readonly files = inject(RecordFiles);
  private readonly signIn = inject(CameraSignIn);
  private readonly login = inject(LoginProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly phone = inject(PHONE);
  private readonly questions = inject(QuestionSheet);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly destroyed = inject(DestroyRef);

  private playback = Subscription.EMPTY;
  private isDeleting = false;
  private isLeaving = false;

  ngOnInit(): void {
    this.endPointClientName = this.deviceData.endpointclientname;
    void this.start();
  }

  ionViewWillEnter(): void {
    this.tabBar.showTabBar();
    this.isLoading = false;
    this.showDownloadMsg = false;
    this.phone.shell.lockOrientation('portrait');
  }

  async ionViewDidLeave(): Promise<void> {
    this.playback.unsubscribe();
    const due = await this.phone.store.get('cameraAuthenticated').catch(() => undefined);
    if (due === 'true') await this.trysilentlogin();
  }

  popPage(): void {
    if (this.isThisPageEditable) this.onEditCancel();
    else void this.leave();
  }

  messageDone(): void {
    this.isError = false;
    this.errorMsg = '';
  }

  showErrorDialog(message: string): void {
    this.errorMsg = message;
    this.isError = true;
    this.isLoading = false;
    this.showDownloadMsg = false;
  }

  countEvents(count: number): string {
    return `${count} ${count === 1 ? 'event' : 'events'}`;
  }

  // ---------- Selection ----------

  onClickEdit(): void {
    this.isThisPageEditable = true;
    this.pageTitle = SELECT_RECORDS;
    this.tabBar.hideTabBar();
  }

  onEditCancel(): void {
    this.isThisPageEditable = false;
    this.selection.selectAll(false);
    this.checkPageTitle();
    this.tabBar.showTabBar();
  }

  onClickAll(): void {
    this.selection.selectAll(true);
    this.checkPageTitle();
  }

  changeSelectedGroup(group: DayGroup, isSelected: boolean): void {
    this.selection.changeSelectedGroup(group, isSelected);
    this.checkPageTitle();
  }

  changeSelectedRec(record: CameraRecord, group: DayGroup, isSelected: boolean): void {
    this.selection.changeSelectedRec(record, group, isSelected);
    this.checkPageTitle();
  }

  checkPageTitle(): void {
    const count = this.selection.selectedCameraRecs.length;
    if (!this.isThisPageEditable) this.pageTitle = MAIN_TITLE;
    else this.pageTitle = count > 0 ? `${count}${EDIT_PAGE_TITLE}` : SELECT_RECORDS;
  }

  // ---------- Playing ----------

  /** The recording that was tapped last plays, however long an earlier one takes to come. */
  navigateToVideo(record: CameraRecord): void {
    if (this.isThisPageEditable) return;
    this.isLoading = true;
    this.playback.unsubscribe();
    this.playback = this.findPlayable(record)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (url) => {
          if (url) void this.playVideo(url);
        },
        error: () => this.showErrorDialog('Failed to play the video'),
      });
  }

  // ---------- Saving ----------

  async saveSelectedRecords(): Promise<void> {
    if (this.isLoading) return;
    // An earlier save that is still under way can end the selection meanwhile.
    const batch = [...this.selection.selectedCameraRecs];
    if (batch.length === 0) {
      this.showErrorDialog('Please select records to save.');
      return;
    }
    this.isLoading = true;
    this.isThisPageEditable = false;
    const { photos } = this.phone;
    try {
      await photos.testRead();
    } catch (failure) {
      if (!(failure instanceof Error && failure.message.startsWith('Permission'))) {
        this.showErrorDialog("App don't have storage permission");
        return;
      }
      const release = this.loginData.holdSignIn();
      const later = () => void setTimeout(release, SIGN_IN_HOLD);
      if (await photos.askAccess().catch(() => false)) {
        this.getVideoDownload(batch, later);
      } else {
        this.showErrorDialog('Storage permission is denied');
        later();
      }
      return;
    }
    this.getVideoDownload(batch);
  }

  /** The loader stands for the whole lot and goes with its last recording. */
  getVideoDownload(batch: readonly CameraRecord[], whenEnded?: () => void): void {
    this.isLoading = true;
    const hideLoader = (record: CameraRecord) => {
      if (record !== batch.at(-1)) return;
      this.isLoading = false;
      this.showDownloadMsg = false;
      whenEnded?.();
    };
    for (const record of batch) {
      this.files.getPlayableVideoURL(this.endPointClientName, record).subscribe({
        next: (address) => {
          void this.saveVideo({ address }, record).then(() => hideLoader(record));
        },
        error: () => {
          this.showErrorDialog('Unable to retreive Download URL');
          hideLoader(record);
        },
      });
    }
  }

  // ---------- Deleting ----------

  async presentActionSheetForDelete(): Promise<void> {
    if (this.isDeleting) return;
    const records = [...this.selection.selectedCameraRecs];
    const count = records.length;
    if (count === 0) {
      this.showErrorDialog('Please select records to delete.');
    } else if (count > DELETE_UPPER_LIMIT) {
      this.showErrorDialog(
        `You have selected ${count} files. Maximum ${DELETE_UPPER_LIMIT} files can be selected to delete`,
      );
    } else {
      const [items, Items] = count === 1 ? ['item', 'Item'] : ['items', 'Items'];
      const isSure = await this.questions.ask(
        `You are about to delete ${count} ${items}`,
        `Delete ${count} ${Items}`,
        'destructive',
      );
      if (isSure) this.deleteselectedCameraRecs(records);
    }
  }

  deleteselectedCameraRecs(records: readonly CameraRecord[]): void {
    this.isDeleting = true;
    this.showDownloadMsg = false;
    this.isLoading = true;
    this.files.deleteCamRecordsOnServer(this.endPointClientName, records).subscribe({
      next: () => {
        this.isDeleting = false;
        this.selection.remove(records);
        this.showOnNoFiles = !this.selection.hasRecords;
        this.isLoading = false;
        this.onEditCancel();
      },
      error: () => {
        this.isDeleting = false;
        this.showErrorDialog('Something went wrong. Unable to delete.');
        this.onEditCancel();
      },
    });
  }

  // ---------- Loading ----------

  private async start(): Promise<void> {
    const { platform, store, shell } = this.phone;
    const isRemote = await store.get('RemoteSubscription').catch(() => undefined);
    if (isRemote === true) this._remoteSubscription = true;
    await platform.ready();
    if (this.destroyed.destroyed) return;
    shell.lockOrientation('portrait');

    this.isLoading = true;
    const { cameraAddress: address } = this;
    const camera = instanceOf(this.deviceData, 'Camera');
    const isSignedIn = address && (await this.signIn.authenticateCamera(address, camera));
    if (this.destroyed.destroyed) return;
    if (isSignedIn) this.getRemoteSubscription();
    else this.isLoading = false;
  }

  private getRemoteSubscription(): void {
    // Coming into view ends the loader that the page began with.
    const loader = timer(LOADER_DELAY).subscribe(() => (this.isLoading = true));
    const isRemote = this._remoteSubscription ? of(true) : this.askForSubscription();
    isRemote
      .pipe(
        switchMap(() => this.files.getCamRecordsFromServer(this.endPointClientName)),
        finalize(() => loader.unsubscribe()),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe({
        next: (records) => this.updateCameraRecordFiles(records),
        error: () => this.showErrorDialog('Failed to retrive recorded files.'),
      });
  }

  private askForSubscription(): Observable<boolean> {
    return this.files.getRemoteSubscription().pipe(
      tap((isRemote) => {
        this._remoteSubscription = isRemote || null;
        void this.phone.store.set('RemoteSubscription', isRemote).catch(() => undefined);
      }),
    );
  }

  private updateCameraRecordFiles(listed: readonly ListedRecord[]): void {
    const now = new Date();
    const records = listed.map((one) => {
      const record = toCameraRecord(one, now);
      if (!this._remoteSubscription) {
        record.thumbNailUrl = attachDomain(record.thumbNailUrl, this.cameraAddress);
      }
      return record;
    });
    this.selection = new RecordSelection(createDayGroupedRecords(records));
    this.filecount = records.length > 0;
    this.showOnNoFiles = !this.filecount;
    this.isLoading = false;
  }

  // ---------- Files ----------

  private findPlayable(record: CameraRecord): Observable<string | undefined> {
    if (this._remoteSubscription) {
      return this.files.getPlayableVideoURL(this.endPointClientName, record);
    }
    const source = cameraSource(record.url, this.deviceData, this.cameraAddress);
    if (!source) return throwError(() => new Error('No address'));
    return this.fileTransferCall(source, record);
  }

  private async playVideo(url: string): Promise<void> {
    // The way back from the video brings the tab bar, which has no room beside the edit bar.
    if (this.isThisPageEditable) this.onEditCancel();
    const load = () => import('../video/video.page').then((m) => m.VideoPage);
    await this.stack.push(load, { url, playBackMode: true });
  }

  private async saveVideo(source: RecordSource, record: CameraRecord): Promise<void> {
    const file = await firstValueFrom(this.fileTransferCall(source, record));
    if (file === undefined) return;
    this.phone.photos.saveVideo(file, ALBUM).then(
      () => this.onEditCancel(),
      () => this.showErrorDialog('Video save failed. Try again'),
    );
  }

  /**
   * Delivers the phone's own copy, or nothing once the failure shows. Whoever no longer waits for
   * it is told of no failure.
   */
  private fileTransferCall(
    { address, headers }: RecordSource,
    record: CameraRecord,
  ): Observable<string | undefined> {
    this.showDownloadMsg = true;
    this.onEditCancel();
    const { files } = this.phone;
    const name = fileNameOf(record.fileName);
    const request = {
      address: escapeAddress(address),
      path: `${files.downloadDirectory}${name}`,
      headers,
      selfSigned: cameraHosts(this.deviceData),
    };
    const file = name ? files.download(request).catch(() => undefined) : of(undefined);
    return from(file).pipe(
      tap((copy) => {
        this.onEditCancel();
        if (!copy) this.showErrorDialog('Download failed');
      }),
    );
  }

  // ---------- Leaving ----------

  /** Talking to the camera can have cost the sign-in at the home. */
  private async leave(): Promise<void> {
    if (this.isLeaving) return;
    this.isLeaving = true;
    this.playback.unsubscribe();
    this.showDownloadMsg = false;
    this.isLoading = true;
    const message = await this.trysilentlogin();
    this.isLeaving = false;
    this.isLoading = false;
    const hasLeft = await this.stack.pop();
    if (message && !hasLeft) this.showErrorDialog(message);
  }

  private async trysilentlogin(): Promise<string | undefined> {
    const { errorMessage } = await firstValueFrom(this.login.trySilentLogin());
    await this.phone.store.set('cameraAuthenticated', 'false').catch(() => undefined);
    return errorMessage;
  }

  private get cameraAddress(): string | undefined {
    return cameraAddress(this.deviceData, this.loginData.remoteMode === true);
  }
}
