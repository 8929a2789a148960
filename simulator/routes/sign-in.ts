/*
 * Opens and ends sessions on the gateway and IoT servers, and tells the remote server's visitor
 * who they are. Both sign-ins look for an account that matches the form and hand it to
 * startSession, but each compares its own pair of login and password. They are open routes because
 * a visitor has no session yet.
 */
import { REFUSED, Refusal, route, TAKEN } from '../route.ts';

export const signInRoutes = [
  route(
    'G',
    'POST',
    'login_app.cgi',
    (home, { form, startSession }) => {
      const account = home.model.accounts.find(
        ({ name, password }) => name === form.get('name') && password === form.get('pswd'),
      );
      // A failed gateway sign-in is reported in the body of a normal answer; the IoT sign-in below
      // uses status 401.
      if (!account) return { ont_response: REFUSED };
      startSession(account);
      // The IoT login and password given here are the pair that system/http/login compares.
      return {
        ont_response: {
          result: 0,
          prio: account.prio,
          IoTAppServerURL: home.urls.remote.replace(/\/$/, ''),
          IoTmodLogin: account.iotLogin,
          IoTmodPswd: account.iotPassword,
        },
      };
    },
    { open: true },
  ),
  route('G', 'GET', 'login_app.cgi', (_home, { endSession }) => {
    endSession();
    return TAKEN;
  }),

  route(
    'I',
    'POST',
    'system/http/login',
    (home, { form, startSession }) => {
      const account = home.model.accounts.find(
        ({ iotLogin, iotPassword }) => iotLogin === form.get('u') && iotPassword === form.get('p'),
      );
      if (!account) throw new Refusal(401, { errorString: 'Wrong account' });
      startSession(account);
      return { status: 'OK' };
    },
    { open: true },
  ),
  route('I', 'GET', 'system/console/logout', (_home, { endSession }) => {
    endSession();
    return { status: 'OK' };
  }),

  // Nobody but the owners of the smart home is known to the remote server.
  route('R', 'GET', 'odm/users/self', (_home, { account }) =>
    account && account.prio >= 10 ? { username: account.name } : null,
  ),
];
