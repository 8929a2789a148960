const STATES: Readonly<Record<string, boolean>> = { 1: true, true: true, 0: false, false: false };

/** The gateway can write it as number, as text or as true and false. */
export function isOn(value: unknown, unlessTold = false): boolean {
  return STATES[String(value)] ?? unlessTold;
}

/** For what the gateway switches on with any value that does not say off. */
export function isNotOff(value: unknown): boolean {
  return Boolean(value) && !/^(0|false|off)$/i.test(String(value));
}

/** A setting that is on or off at the gateway. What nobody has moved goes back as it came. */
export class GatewaySwitch<Read = unknown> {
  /** By hand. */
  private moved: boolean | undefined;

  constructor(
    private readonly read?: Read,
    private readonly shown = isOn(read),
  ) {}

  get checked(): boolean {
    return this.moved ?? this.shown;
  }

  set checked(on: boolean) {
    this.moved = on;
  }

  /** For the forms that say it in a word. */
  get word(): 'on' | 'off' {
    return this.checked ? 'on' : 'off';
  }

  /** For the forms that take what the gateway itself says. */
  value(on = 1, off = 0): Read | number | undefined {
    if (this.moved === undefined) return this.read;
    return this.moved ? on : off;
  }
}
