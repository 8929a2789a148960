import type { NgZone } from '@angular/core';
import type { BackButtonEvent } from '@ionic/core';

/** Takes part in the framework's own order of handlers, so that an open dialog closes first. */
export function onHardwareBack(
  zone: NgZone,
  priority: number,
  handler: (next: () => void) => void,
): () => void {
  const listen = (event: Event) =>
    (event as BackButtonEvent).detail.register(priority, (next) => zone.run(() => handler(next)));
  document.addEventListener('ionBackButton', listen);
  return () => document.removeEventListener('ionBackButton', listen);
}
