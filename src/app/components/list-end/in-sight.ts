/** Whether an element of a scrolling page is in sight, or no further away than so many pixels. */
export class InSight {
  private observer: IntersectionObserver | undefined;
  private isEnded = false;

  constructor(
    private readonly element: HTMLElement,
    private readonly distance: number,
    private readonly tell: (isInSight: boolean) => void,
  ) {}

  /** Tells how it is now, and then each change. */
  async watch(): Promise<void> {
    // An element that is just being made has no place yet.
    await Promise.resolve();
    const root = await this.element.closest('ion-content')?.getScrollElement();
    if (this.isEnded) return;
    this.observer ??= new IntersectionObserver((entries) => this.take(entries.at(-1)), {
      root,
      rootMargin: `${this.distance}px 0px`,
    });
    this.observer.unobserve(this.element);
    this.observer.observe(this.element);
  }

  /** Tells once more how it is, as soon as the page is scrolled. */
  async watchOnScroll(): Promise<void> {
    const page = await this.element.closest('ion-content')?.getScrollElement();
    page?.addEventListener('scroll', () => void this.watch(), { once: true });
  }

  end(): void {
    this.isEnded = true;
    this.observer?.disconnect();
  }

  /** On a page that lies under another or in a tab behind, nothing has a size. */
  private take(entry: IntersectionObserverEntry | undefined): void {
    if (entry?.boundingClientRect.height) this.tell(entry.isIntersecting);
  }
}
