/** The account's rank at the gateway: user, administrator, IoT administrator, IoT user. */
export type Priority = 0 | 1 | 10 | 11;

export interface Account {
  name: string;
  password: string;
  prio: Priority;
  /** The account's own sign-in at the IoT module. */
  iotLogin: string;
  iotPassword: string;
}

export interface HomeModel {
  accounts: Account[];
}

export const sampleAccounts: readonly Account[] = [
  account('admin', 'p&w=1', 10),
  account('family', 'family1', 11),
  account('gateway', 'gateway1', 1),
  account('guest', 'guest1', 0),
];

function account(name: string, password: string, prio: Priority): Account {
  return { name, password, prio, iotLogin: `iot-${name}`, iotPassword: `iot&${name}=1` };
}

export function createHome(): HomeModel {
  return { accounts: structuredClone([...sampleAccounts]) };
}
