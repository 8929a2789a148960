export interface LiveSocket {
  send(text: string): void;
  terminate(): void;
  on(event: 'close', listener: () => void): void;
}

/** The live sockets of the IoT module. */
export class Sockets {
  /** How many have ever opened. */
  total = 0;
  /** How many have ever asked to open, the refused ones included. */
  attempts = 0;

  private readonly open = new Set<LiveSocket>();
  private accepting = true;

  get count(): number {
    return this.open.size;
  }

  /** Cuts the open ones; new ones may come. */
  drop(): void {
    for (const socket of this.open) socket.terminate();
    this.open.clear();
  }

  /** Turns new ones away. */
  refuse(): void {
    this.accepting = false;
  }

  accept(): void {
    this.accepting = true;
  }

  send(text: string): void {
    for (const socket of this.open) socket.send(text);
  }

  admit(): boolean {
    this.attempts++;
    return this.accepting;
  }

  add(socket: LiveSocket): void {
    this.total++;
    this.open.add(socket);
    socket.on('close', () => this.open.delete(socket));
  }

  reset(): void {
    this.drop();
    this.accept();
    this.total = 0;
    this.attempts = 0;
  }
}
