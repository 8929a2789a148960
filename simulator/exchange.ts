/** G: the gateway's web server. I: the IoT module. R: the remote server. C: the cameras. */
export type ServerName = 'G' | 'I' | 'R' | 'C';
export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

export interface LoggedRequest {
  server: ServerName;
  method: Method;
  /** With its query, without the leading "/". */
  path: string;
  body: string;
  headers: Record<string, string | string[] | undefined>;
  /** Whether it came with a valid session or, on the remote server, a valid account. */
  session: boolean;
}

export interface Answer {
  status?: number;
  /** A text goes out as it is, anything else as JSON. */
  body?: unknown;
  type?: string;
}

/** What a test makes of matching requests. Without an action they are served as usual. */
export class Rule {
  /** The first request that this rule catches. */
  readonly arrived: Promise<LoggedRequest>;
  outcome: 'serve' | 'refuse' | 'silence' | Answer = 'serve';

  private gate?: Promise<void>;
  private milliseconds = 0;
  private noteArrival!: (request: LoggedRequest) => void;

  constructor(
    readonly once: boolean,
    private readonly server: ServerName,
    private readonly method: Method,
    private readonly path: string | RegExp,
    readonly end: () => void,
  ) {
    this.arrived = new Promise((resolve) => (this.noteArrival = resolve));
  }

  /** Answers in place of the home, which stays as it is. */
  answer(answer: Answer): this {
    this.outcome = answer;
    return this;
  }

  /** Serves the request this much later; joins with any other action. */
  delay(milliseconds: number): this {
    this.milliseconds = milliseconds;
    return this;
  }

  /** Serves the request only when released, or answers it then as told. */
  hold(): { arrived: Promise<LoggedRequest>; release(answer?: Answer): void } {
    let open!: () => void;
    this.gate = new Promise((resolve) => (open = resolve));
    return {
      arrived: this.arrived,
      release: (answer) => {
        if (answer) this.outcome = answer;
        open();
      },
    };
  }

  /** Cuts the connection. */
  refuse(): this {
    this.outcome = 'refuse';
    return this;
  }

  /** Accepts the request and never answers it. */
  silence(): this {
    this.outcome = 'silence';
    return this;
  }

  matches({ server, method, path }: LoggedRequest): boolean {
    if (server !== this.server || method !== this.method) return false;
    if (typeof this.path !== 'string') return this.path.test(path);
    return path === this.path || path.split('?')[0] === this.path;
  }

  async catch(request: LoggedRequest): Promise<void> {
    if (this.once) this.end();
    this.noteArrival(request);
    if (this.milliseconds) await new Promise((done) => setTimeout(done, this.milliseconds));
    await this.gate;
  }
}

/** The rules in force: those for one request first, each kind in the order it was made. */
export class Rules {
  private readonly rules = new Set<Rule>();

  add(once: boolean, server: ServerName, method: Method, path: string | RegExp): Rule {
    const rule: Rule = new Rule(once, server, method, path, () => this.rules.delete(rule));
    this.rules.add(rule);
    return rule;
  }

  find(request: LoggedRequest): Rule | undefined {
    const matching = [...this.rules].filter((rule) => rule.matches(request));
    return matching.find((rule) => rule.once) ?? matching[0];
  }

  clear(): void {
    this.rules.clear();
  }
}
