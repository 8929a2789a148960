import { ElementRef, inject } from '@angular/core';

import { AppEvents } from '../app-events.provider';

/**
 * A page's word on the tab bar: `private readonly tabBar = pageTabBar();` in its fields. It holds
 * while the page is in view, and for the pages above it that say nothing of their own; so a page
 * that hides the bar brings nothing back when it is left.
 */
export function pageTabBar(): PageTabBar {
  return new PageTabBar(inject(AppEvents), inject<ElementRef<Element>>(ElementRef).nativeElement);
}

export class PageTabBar {
  constructor(
    private readonly events: AppEvents,
    private readonly page: Element,
  ) {}

  hideTabBar(): void {
    this.events.publish('hideTabBar', this.page);
  }

  showTabBar(): void {
    this.events.publish('showTabBar', this.page);
  }
}
