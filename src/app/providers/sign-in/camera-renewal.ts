import type { KeyValueStore } from '../../phone/phone';
import type { LoginProvider } from './login.provider';

const DUE = 'cameraAuthenticated';

/** Watching a camera can cost the sign-in at the home; the video page leaves word of it. */
export async function renewAfterCamera(login: LoginProvider, store: KeyValueStore): Promise<void> {
  const due = await store.get(DUE).catch(() => undefined);
  if (String(due) !== 'true') return;
  login.trySilentLogin().subscribe(() => {
    void store.set(DUE, 'false').catch(() => undefined);
  });
}
