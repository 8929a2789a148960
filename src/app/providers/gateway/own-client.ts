import type { Phone } from '../../phone/phone';
import type { GatewayDevice } from './gateway-records';

/**
 * The phone itself among the gateway's clients, connected or not. A phone that does not tell its
 * address is none of them.
 */
export async function ownClient(
  phone: Phone,
  clients: readonly GatewayDevice[],
): Promise<GatewayDevice | undefined> {
  const address = await phone.network.wifiAddress().catch(() => undefined);
  return address ? clients.find(({ IPAddress }) => IPAddress === address) : undefined;
}
