import { HttpClient, HttpErrorResponse, HttpHeaders, HttpResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, TimeoutError, catchError, defer, map, throwError, timeout } from 'rxjs';

import { Constants } from '../constants';
import { LoginDataProvider } from '../login-data.provider';
import { basicAuthorization } from './basic-authorization';

export enum HttpMethod {
  GET = 0,
  POST = 1,
  PUT = 2,
  DELETE = 3,
  /** A gateway GET whose answer is handed back undecoded. */
  GETWITHOUTMAP = 4,
}

export enum Stream {
  RG = 0,
  IOT = 1,
}

export enum ConnectionUrl {
  RG = 0,
  IOT = 1,
}

export enum ConnectivityMode {
  LOCAL = 0,
  REMOTE = 1,
}

export interface Account {
  username: string;
  password: string;
}

export interface RequestRecord<Method extends HttpMethod = HttpMethod> {
  /** Path and query below the base. Without one (an identifier no path can carry) nothing is sent. */
  relativeUrl: string | undefined;
  method: Method;
  /** A text is sent as it is, anything else as its JSON text. */
  body?: unknown;
  /** RG takes the gateway branch; IOT or none the IoT branch. */
  stream?: Stream;
  /** The local base: RG the gateway's web server; IOT or none the IoT module. */
  connectionUrl?: ConnectionUrl;
  /** "CALL_REMOTE" sends an IoT-branch request to the remote server in local mode too. */
  callingMode?: typeof Constants.CALL_REMOTE;
  connectivityMode?: ConnectivityMode;
  /** Whom the remote server takes the request from: the user, unless it says somebody else. */
  account?: Account;
  /** The full address used; written by the transport. */
  URL?: string;
}

export class RawAnswer {
  constructor(
    readonly status: number,
    readonly statusText: string,
    readonly body: string,
  ) {}

  /** Throws when the body is not JSON. */
  json(): unknown {
    return JSON.parse(this.body);
  }
}

export type FailureKind = 'http' | 'timeout' | 'decoding';

/** Why a request delivered nothing. An HTTP failure without any answer has the status 0. */
export class TransportFailure extends Error {
  override readonly name = 'TransportFailure';

  constructor(
    readonly kind: FailureKind,
    readonly status?: number,
    readonly statusText = '',
    readonly body = '',
  ) {
    super(status === undefined ? kind : `${kind} ${status}`);
  }
}

const FORM = 'application/x-www-form-urlencoded';
const JSON_TYPE = 'application/json';
/** How long the IoT module and the gateway's settings may take. */
export const REQUEST_TIME_LIMIT = 60_000;

/** For answers that bring none: those of the phone's own HTTP client and of newer protocols. */
const STATUS_TEXTS: Readonly<Record<number, string>> = {
  400: 'Bad Request',
  401: 'Unauthorized',
  403: 'Forbidden',
  404: 'Not Found',
  405: 'Method Not Allowed',
  408: 'Request Timeout',
  409: 'Conflict',
  500: 'Internal Server Error',
  501: 'Not Implemented',
  502: 'Bad Gateway',
  503: 'Service Unavailable',
  504: 'Gateway Timeout',
};

/** The one road of every request: to the gateway, the IoT module and the remote server. */
@Injectable({ providedIn: 'root' })
export class HttpProvider {
  httpHeader = new HttpHeaders();

  private readonly http = inject(HttpClient);
  private readonly loginData = inject(LoginDataProvider);

  /** Sends when subscribed to. A GET delivers the decoded JSON, every other method the raw answer. */
  execute(request: RequestRecord<HttpMethod.GET>): Observable<unknown>;
  execute(request: RequestRecord<Exclude<HttpMethod, HttpMethod.GET>>): Observable<RawAnswer>;
  execute(request: RequestRecord): Observable<unknown> {
    this.clearHeader();
    const viaGateway = request.stream === Stream.RG;
    const remote =
      !viaGateway &&
      (this.loginData.remoteMode === true || request.callingMode === Constants.CALL_REMOTE);

    const base = remote ? this.getRemoteURL() : this.getLocalURL(request);
    if (base === undefined || request.relativeUrl === undefined) {
      return throwError(() => new TransportFailure('http', 0));
    }
    const address = (request.URL = base + request.relativeUrl);
    if (remote) this.createAuthorizationHeader(request);

    switch (request.method) {
      case HttpMethod.GET: {
        const answer = this.send('GET', address, FORM);
        return (viaGateway ? answer : this.limit(answer)).pipe(map(decode));
      }
      case HttpMethod.POST:
        return viaGateway
          ? this.send('POST', address, FORM, request.body)
          : this.limit(this.send('POST', address, JSON_TYPE, request.body));
      case HttpMethod.GETWITHOUTMAP:
        if (viaGateway) return this.send('GET', address, FORM);
        break;
      case HttpMethod.PUT:
        if (!viaGateway) return this.limit(this.send('PUT', address, JSON_TYPE, request.body));
        break;
      case HttpMethod.DELETE:
        if (!viaGateway) return this.limit(this.send('DELETE', address));
        break;
    }
    return throwError(() => new Error('This branch does not know this method.'));
  }

  clearHeader(): void {
    this.httpHeader = new HttpHeaders();
  }

  createAuthorizationHeader({ account }: Pick<RequestRecord, 'account'> = {}): void {
    const { username, password } = account ?? this.loginData;
    this.httpHeader = this.httpHeader.set('Authorization', basicAuthorization(username, password));
  }

  getOptions() {
    return { headers: this.httpHeader, withCredentials: true };
  }

  /** undefined while no gateway address is known: a relative address would carry the account. */
  getLocalURL(request: Pick<RequestRecord, 'connectionUrl'>): string | undefined {
    const base =
      request.connectionUrl === ConnectionUrl.RG
        ? this.loginData.getBaseUrl()
        : this.loginData.getIotLocalUrl();
    return /^http:\/\/[^/:]/.test(base) ? base : undefined;
  }

  /** undefined unless the address that the gateway once gave is a web address. */
  getRemoteURL(): string | undefined {
    const { remoteUrl } = this.loginData;
    return isWebAddress(remoteUrl) ? `${remoteUrl}/` : undefined;
  }

  private send(
    method: string,
    address: string,
    contentType?: string,
    body?: unknown,
  ): Observable<RawAnswer> {
    if (contentType) this.httpHeader = this.httpHeader.set('Content-Type', contentType);
    const text = body === undefined || typeof body === 'string' ? body : JSON.stringify(body);
    const options = {
      ...this.getOptions(),
      body: text,
      observe: 'response',
      responseType: 'text',
    } as const;
    return defer(() => this.http.request(method, address, options)).pipe(
      map((answer: HttpResponse<string>) => {
        return new RawAnswer(answer.status, answer.statusText, answer.body ?? '');
      }),
      catchError((error: unknown) => throwError(() => toFailure(error))),
    );
  }

  private limit(answer: Observable<RawAnswer>): Observable<RawAnswer> {
    return answer.pipe(timeLimit(REQUEST_TIME_LIMIT));
  }
}

/** Abandons a request after this many milliseconds and reports a time-out. */
export function timeLimit<T>(milliseconds: number) {
  return (source: Observable<T>): Observable<T> =>
    source.pipe(
      timeout(milliseconds),
      catchError((error: unknown) =>
        throwError(() => (error instanceof TimeoutError ? new TransportFailure('timeout') : error)),
      ),
    );
}

export function isWebAddress(address: string | undefined | null): address is string {
  return /^https?:\/\/[^/]/i.test(address ?? '');
}

function decode(answer: RawAnswer): unknown {
  try {
    return answer.json();
  } catch {
    throw new TransportFailure('decoding');
  }
}

function toFailure(error: unknown): unknown {
  if (!(error instanceof HttpErrorResponse)) return error;
  const body: unknown = error.error;
  // The framework puts "OK" where a text is missing.
  const statusText =
    error.statusText === 'OK' ? (STATUS_TEXTS[error.status] ?? 'Unknown Error') : error.statusText;
  return new TransportFailure(
    'http',
    error.status,
    statusText,
    typeof body === 'string' ? body : '',
  );
}
