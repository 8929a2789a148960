import { REFUSED, route, TAKEN } from '../route.ts';

/** The form names each protocol in a way of its own. */
const HELPED_PROTOCOLS = {
  AlgFtpEnabled: 'FTPEnable',
  AlgTftpEnabled: 'TFTPEnable',
  AlgSipEnabled: 'SIPEnable',
  AlgH323Enabled: 'H323Enable',
  AlgRtspEnabled: 'RTSPEnable',
  AlgL2tpEnabled: 'L2TPEnable',
  AlgIpsecEnabled: 'IPSECEnable',
  AlgPPTPEnabled: 'PPTPEnable',
};

/** What the gateway lets through its firewall for one client or for a protocol. */
export const exposureRoutes = [
  route('G', 'GET', 'dmz_status_app.cgi', ({ model }) => ({ dmz: model.dmz })),
  route('G', 'POST', 'dmz_app.cgi', ({ model }, { form }) => {
    const entry = model.dmz.find(({ oid }) => form.get('wanif') === `ip,${oid},1`);
    if (form.get('act') !== 'Config' || !entry) return REFUSED;
    entry.Enable = form.get('dmzEnable') === 'on' ? 1 : 0;
    entry.InternalClient = form.get('dmzAddr') ?? '';
    return TAKEN;
  }),

  route('G', 'GET', 'alg_status_app.cgi', ({ model }) => model.alg),
  route('G', 'POST', 'alg_app.cgi', ({ model }, { form }) => {
    if (form.get('act') !== 'Config') return REFUSED;
    for (const [field, flag] of Object.entries(HELPED_PROTOCOLS)) {
      model.alg[flag] = form.get(field) === 'on' ? 1 : 0;
    }
    return TAKEN;
  }),
];
