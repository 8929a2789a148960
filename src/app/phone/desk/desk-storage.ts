/** The browser's own storage, or the page's memory where the browser keeps nothing. */
export class DeskStorage {
  private readonly memory = new Map<string, string>();

  constructor(private readonly prefix: string) {}

  get(key: string): unknown {
    // Memory comes first: `set` leaves an entry there only when the browser refused the write, so
    // that entry is newer than what the browser may still hold.
    const text = this.memory.get(key) ?? this.storage()?.getItem(this.prefix + key);
    return text == null ? undefined : JSON.parse(text);
  }

  set(key: string, value: unknown): void {
    const text = JSON.stringify(value);
    try {
      const storage = this.storage();
      if (!storage) throw new Error('This browser keeps nothing.');
      storage.setItem(this.prefix + key, text);
      // From here on the browser has the newest value; a copy left in memory would hide it from
      // `get`.
      this.memory.delete(key);
    } catch {
      this.memory.set(key, text);
    }
  }

  remove(key: string): void {
    this.memory.delete(key);
    this.storage()?.removeItem(this.prefix + key);
  }

  all(): Record<string, unknown> {
    const kept = Object.keys(this.storage() ?? {})
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length));
    // After a failed overwrite a key is in both places, and the set lists it once.
    const keys = new Set([...kept, ...this.memory.keys()]);
    return Object.fromEntries([...keys].map((key) => [key, this.get(key)]));
  }

  private storage(): Storage | undefined {
    try {
      return localStorage;
    } catch {
      return undefined;
    }
  }
}
