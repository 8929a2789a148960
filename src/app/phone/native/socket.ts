import type { Connect } from '../web-sockets';
import { PhoneExtras } from './phone-extras';

/**
 * A socket of the phone itself. To the web view the home's module is a foreign site: it would
 * announce the app's own origin there, and leave out the cookie of the session.
 */
export const connectNative: Connect = (address, origin, tell) => {
  const fail = () => {
    tell.error();
    tell.close();
  };
  const opened = PhoneExtras.openSocket({ address, origin }, (event) => {
    if (!event) fail();
    else if (event.type === 'message') tell.message(event.text);
    else tell[event.type]();
  });
  opened.catch(fail);
  return {
    close: () =>
      void opened.then((socket) => PhoneExtras.closeSocket({ socket })).catch(() => undefined),
  };
};
