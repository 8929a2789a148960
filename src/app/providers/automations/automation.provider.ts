/*
 * Loads the stored rules and sends new, changed and deleted ones, building on the draft it
 * inherits. Each write goes through the change queue under its own address and then fires
 * `changed`, on an answer and on an error alike. An update first loads the rules again, so that
 * the draft is compared with the rule both as opened and as stored now. Updates and deletions also
 * run under `saves`.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, map, switchMap, tap } from 'rxjs';

import { type JsonRecord, readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { ChangeQueue } from '../change-queue.provider';
import {
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  type RequestRecord,
} from '../transport/http.provider';
import { UnderWay } from '../transport/under-way';
import { appendPath, path } from '../transport/request-path';
import { type Rule, readRule } from './rule';
import { RuleDraft } from './rule-draft';

/** The stored rules, and the one that is being built or changed. */
@Injectable({ providedIn: 'root' })
export class AutomationProvider extends RuleDraft {
  /** As last loaded by the rule list. */
  allAutomations: Rule[] = [];
  /** After each change: one that failed can have been carried out all the same. */
  readonly changed = new Subject<void>();
  /** Those under way that leave a rule other than its records say. */
  readonly saves = new UnderWay();

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly queue = inject(ChangeQueue);

  /**
   * Leaves `allAutomations` as it is; the caller has to store the result there.
   */
  getAllAutomations(): Observable<Rule[]> {
    return this.http
      .execute({
        relativeUrl: this.apiCandy.getApiUrl('getAllAutomations'),
        method: HttpMethod.GET,
      })
      .pipe(map((answer) => readRecords<JsonRecord>(answer).map(readRule)));
  }

  /**
   * Sends the flag alone, without the draft, so a rule can be switched while another one is being
   * edited.
   */
  automationChangeState(rule: Rule, enable: 0 | 1): Observable<RawAnswer> {
    return this.post(path`odm/automation/rules/${rule.endpointclientname}`, {
      ruleController: { enable },
    });
  }

  createAutomation(): Observable<RawAnswer> {
    return this.post(this.apiCandy.getApiUrl('createAutomation'), this.newRule());
  }

  /**
   * The draft is copied at the call, not on subscription. If the rule is no longer in the list,
   * `now` is undefined and `changes` falls back to `stored`. If loading fails, nothing is posted
   * and `changed` stays silent.
   */
  updateAutomation(stored: Rule): Observable<RawAnswer> {
    const { endpointclientname: id } = stored;
    const draft = this.copy();
    const save = this.getAllAutomations().pipe(
      map((rules) => rules.find((rule) => rule.endpointclientname === id)),
      switchMap((now) =>
        this.post(
          appendPath(this.apiCandy.getApiUrl('createAutomation'), id),
          draft.changes(stored, now),
        ),
      ),
    );
    return this.saves.during(save);
  }

  deleteAutomation(rule: Rule): Observable<RawAnswer> {
    const relativeUrl = appendPath(
      this.apiCandy.getApiUrl('deleteAutomation'),
      rule.endpointclientname,
    );
    return this.saves.during(this.change({ relativeUrl, method: HttpMethod.DELETE }));
  }

  private post(relativeUrl: string | undefined, body: object): Observable<RawAnswer> {
    return this.change({ relativeUrl, method: HttpMethod.POST, body });
  }

  /**
   * Every write of this class ends up here; one sent past it would miss both the queue and the
   * announcement.
   */
  private change(
    request: RequestRecord<HttpMethod.POST | HttpMethod.DELETE>,
  ): Observable<RawAnswer> {
    const announce = () => this.changed.next();
    return this.queue
      .send(request.relativeUrl, this.http.execute(request))
      .pipe(tap({ next: announce, error: announce }));
  }
}
