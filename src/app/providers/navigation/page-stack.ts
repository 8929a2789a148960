import { ElementRef, type Type, inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';

type Load<Page> = () => Promise<Type<Page>>;

/**
 * The way from one page to the next inside a stack: `readonly stack = pageStack();` in the fields
 * of a page, or of a widget on it. A page leads on or leaves only while it is on top, and only
 * once, however often it is tapped and however late an answer comes.
 */
export function pageStack(): PageStack {
  return new PageStack(inject(IonNav), inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
}

export class PageStack {
  private moving = false;

  constructor(
    private readonly nav: IonNav,
    private readonly place: HTMLElement,
  ) {}

  async isOnTop(): Promise<boolean> {
    return (await this.nav.getActive())?.element?.contains(this.place) === true;
  }

  /** The parameters become fields of the new page before its ngOnInit. */
  push<Page>(load: Load<Page>, params?: Partial<Page>): Promise<boolean> {
    return this.move(async () => {
      const page = await load();
      return (await this.isOnTop()) && (await this.nav.push(page, params));
    });
  }

  /** A stack's first page stays. What the page hands over goes with it, and so only once. */
  pop(handOver?: () => void): Promise<boolean> {
    return this.move(async () => {
      handOver?.();
      return (await this.nav.canGoBack()) && (await this.nav.pop());
    });
  }

  /** Leaves together with the pages right below, for what all of them showed is done. */
  popWithPrevious(handOver?: () => void, pages = 1): Promise<boolean> {
    return this.move(async () => {
      handOver?.();
      let target = await this.nav.getPrevious();
      for (let count = 0; target && count < pages; count++) {
        target = await this.nav.getPrevious(target);
      }
      return target ? this.nav.popTo(target) : this.nav.popToRoot();
    });
  }

  popToRoot(): Promise<boolean> {
    return this.move(() => this.nav.popToRoot());
  }

  private async move(step: () => Promise<boolean>): Promise<boolean> {
    if (this.moving || !(await this.isOnTop())) return false;
    if (this.moving) return false;
    this.moving = true;
    try {
      return await step();
    } finally {
      this.moving = false;
    }
  }
}
