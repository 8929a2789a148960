import { Injectable, inject } from '@angular/core';
import { type Observable, map, switchMap, throwError } from 'rxjs';

import { ApiCandy } from '../../providers/api-candy';
import { Constants } from '../../providers/constants';
import { readRecord, readRecords, readText } from '../../providers/transport/answer';
import {
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  TransportFailure,
} from '../../providers/transport/http.provider';
import { fillPath, queryValue } from '../../providers/transport/request-path';
import type { CameraRecord, ListedRecord } from './camera-record';

interface Account {
  operatorID?: string;
  groupName?: string;
  gwid?: string;
}

/** What the remote server knows of a camera's recordings, also while the phone is at home. */
@Injectable()
export class RecordFiles {
  private readonly apiCandy = inject(ApiCandy);
  private readonly http = inject(HttpProvider);

  /** Whether the account keeps its recordings on the remote server; otherwise the camera does. */
  getRemoteSubscription(): Observable<boolean> {
    return this.getRemoteSubscriptionAuth().pipe(
      switchMap((account) => this.getRemoteSubscriptionVal(account)),
    );
  }

  getCamRecordsFromServer(camera: string): Observable<ListedRecord[]> {
    return this.get(this.recordFiles(camera)).pipe(
      map((answer) => readRecords<ListedRecord>(answer ?? [])),
    );
  }

  /** An address from which the recording can be played and fetched, without any account. */
  getPlayableVideoURL(camera: string, { fileID }: CameraRecord): Observable<string> {
    const files = this.recordFiles(camera);
    return this.get(files && `${files}/url?fileID=${queryValue(fileID)}`).pipe(
      map((answer) => {
        const url = readText(readRecord(answer)['url']);
        if (!url) throw new TransportFailure('decoding');
        return url;
      }),
    );
  }

  deleteCamRecordsOnServer(
    camera: string,
    records: readonly CameraRecord[],
  ): Observable<RawAnswer> {
    // Nobody knows what a server deletes that is told no name.
    if (!records.every(({ fileID }) => fileID)) {
      return throwError(() => new Error('No identifier'));
    }
    return this.http.execute({
      method: HttpMethod.POST,
      relativeUrl: fillPath(
        this.apiCandy.getApiUrl('deleteCameraRecordFiles'),
        '<replacewithendpoint>',
        camera,
      ),
      callingMode: Constants.CALL_REMOTE,
      body: { fileID: records.map(({ fileID }) => fileID).join(',') },
    });
  }

  private getRemoteSubscriptionAuth(): Observable<Account> {
    return this.get(this.apiCandy.getApiUrl('subscriptionAuthCheck')).pipe(
      map((answer) => {
        const [account] = readRecords<Account>(answer);
        if (!account) throw new TransportFailure('decoding');
        return account;
      }),
    );
  }

  private getRemoteSubscriptionVal(account: Account): Observable<boolean> {
    let path = this.apiCandy.getApiUrl('subscriptionValue');
    path = fillPath(path, '<replaceWithOperatorId>', account.operatorID);
    path = fillPath(path, '<replaceWithGroupName>', account.groupName);
    path = fillPath(path, '<replaceWithGwid>', account.gwid);
    return this.get(path).pipe(
      map((answer) => {
        const [subscription] = readRecords<{ recordMode?: unknown }>(answer ?? []);
        return subscription?.recordMode === 'remote';
      }),
    );
  }

  private recordFiles(camera: string): string | undefined {
    const pattern = this.apiCandy.getApiUrl('getCameraRecordFiles');
    return fillPath(pattern, '<replacewithendpoint>', camera);
  }

  private get(relativeUrl: string | undefined): Observable<unknown> {
    const callingMode = Constants.CALL_REMOTE;
    return this.http.execute({ method: HttpMethod.GET, relativeUrl, callingMode });
  }
}
