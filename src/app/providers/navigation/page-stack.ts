import { ElementRef, type Type, inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import { firstValueFrom, fromEvent } from 'rxjs';

type Load<Page> = () => Promise<Type<Page>>;

/**
 * The way from one page to the next inside a stack: `readonly stack = pageStack();` in the fields
 * of a page, or of a widget on it. A page leads on or leaves only while it is on top, and only
 * once, however often it is tapped and however late an answer comes.
 */
export function pageStack(): PageStack {
  return new PageStack(inject(IonNav), inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
}

/**
 * Leaves the page on top, unless it is the first. It names the page to go to: whoever else wants to
 * leave at the same moment, such as the phone's back button, takes no second page along.
 */
export async function goBack(nav: IonNav): Promise<boolean> {
  const below = await nav.getPrevious();
  return below !== undefined && nav.popTo(below);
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
      return goBack(this.nav);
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

  /**
   * For a page whose work is done: it leaves, with as many pages right below, at once or as soon as
   * it is seen again. A tap can have led on before the answer came.
   */
  async finish(pagesBelow = 0): Promise<void> {
    const nav = this.place.closest('ion-nav');
    while (nav && !(await this.popWithPrevious(undefined, pagesBelow)) && this.place.isConnected) {
      await firstValueFrom(fromEvent(nav, 'ionNavDidChange'));
    }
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
