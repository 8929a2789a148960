import { HttpMethod, type RequestRecord, Stream } from '../transport/http.provider';
import type { LoginDataProvider } from '../login-data.provider';

/** The sign-in to the IoT module, which gives the session that its live socket needs. */
export function iotSignInRequest(
  account: Pick<LoginDataProvider, 'usernameIOT' | 'passwordIOT'>,
): RequestRecord<HttpMethod.POST> {
  const name = encodeURIComponent(account.usernameIOT);
  const password = encodeURIComponent(account.passwordIOT);
  return {
    relativeUrl: 'system/http/login',
    method: HttpMethod.POST,
    stream: Stream.RG,
    body: `u=${name}&p=${password}&referer=/`,
  };
}
