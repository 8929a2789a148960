import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { type JsonRecord, readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { HttpMethod, HttpProvider, type RawAnswer } from '../transport/http.provider';
import { appendPath, path } from '../transport/request-path';
import { type Rule, readRule } from './rule';
import { RuleDraft } from './rule-draft';

/** The stored rules, and the one that is being built or changed. */
@Injectable({ providedIn: 'root' })
export class AutomationProvider extends RuleDraft {
  /** As last loaded by the rule list. */
  allAutomations: Rule[] = [];

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);

  getAllAutomations(): Observable<Rule[]> {
    return this.http
      .execute({
        relativeUrl: this.apiCandy.getApiUrl('getAllAutomations'),
        method: HttpMethod.GET,
      })
      .pipe(map((answer) => readRecords<JsonRecord>(answer).map(readRule)));
  }

  automationChangeState(rule: Rule, enable: 0 | 1): Observable<RawAnswer> {
    return this.post(path`odm/automation/rules/${rule.endpointclientname}`, {
      ruleController: { enable },
    });
  }

  createAutomation(): Observable<RawAnswer> {
    return this.post(this.apiCandy.getApiUrl('createAutomation'), this.newRule());
  }

  updateAutomation(stored: Rule): Observable<RawAnswer> {
    const rule = appendPath(this.apiCandy.getApiUrl('createAutomation'), stored.endpointclientname);
    return this.post(rule, this.changes(stored));
  }

  deleteAutomation(rule: Rule): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: appendPath(this.apiCandy.getApiUrl('deleteAutomation'), rule.endpointclientname),
      method: HttpMethod.DELETE,
    });
  }

  private post(relativeUrl: string | undefined, body: object): Observable<RawAnswer> {
    return this.http.execute({ relativeUrl, method: HttpMethod.POST, body });
  }
}
