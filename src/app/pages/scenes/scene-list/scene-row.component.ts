import { Component, Input } from '@angular/core';

import { DeviceCountPipe } from '../../../pipes/device-count.pipe';
import type { Scene } from '../../../providers/scenes/scene';

/** What a row tells about its scene: `<button sceneRow [scene]="scene">`. */
@Component({
  selector: '[sceneRow]',
  template: `
    <img src="assets/icon/scene-grey-icon.svg" alt="" />
    <span class="name"
      >{{ scene.name
      }}<span class="list-item-label">{{ scene.devicesLength | deviceCount }}</span></span
    >
  `,
  styles: `
    /* A running scene draws the line of its tile along its row, in place of breathing. */
    :host(.list-item--animate) {
      animation: none;
      opacity: 1;

      &::before {
        content: '';
        position: absolute;
        right: 0;
        bottom: 0;
        left: 68px;
        height: 3px;
        border-radius: 3px;
        background: var(--ov-bar);
        transform-origin: left;
        animation: ov-run 1.4s var(--ov-ease) infinite;
      }
    }

    @media (prefers-reduced-motion: reduce) {
      :host(.list-item--animate)::before {
        animation: none;
      }
    }
  `,
  host: { '[className]': 'className' },
  imports: [DeviceCountPipe],
})
export class SceneRow {
  @Input({ required: true }) scene!: Scene;

  get className(): string {
    return `list-item ${this.scene.cssClass ?? ''}`.trim();
  }
}
