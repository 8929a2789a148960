const STATES: Readonly<Record<string, boolean>> = { 1: true, true: true, 0: false, false: false };

/**
 * A setting that is on or off at the gateway. A page shows it as on for the number 1 alone, or by a
 * rule of its own; but what nobody has moved goes back as it is, also where it came as text or as
 * true and false.
 */
export class GatewaySwitch<Read = unknown> {
  /** By hand. */
  private moved: boolean | undefined;

  constructor(
    private readonly read?: Read,
    private readonly shown = read === 1,
  ) {}

  get checked(): boolean {
    return this.moved ?? this.shown;
  }

  set checked(on: boolean) {
    this.moved = on;
  }

  /** For the forms that say it in a word. */
  get word(): 'on' | 'off' {
    return (this.moved ?? STATES[String(this.read)] ?? this.shown) ? 'on' : 'off';
  }

  /** For the forms that take what the gateway itself says. */
  value(on = 1, off = 0): Read | number | undefined {
    if (this.moved === undefined) return this.read;
    return this.moved ? on : off;
  }
}
