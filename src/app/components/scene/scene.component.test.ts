import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { SceneProvider } from '../../providers/scenes/scene.provider';
import { render } from '../../testing/render';
import { Scene } from './scene.component';

it('runs the scene on every tap, its line until the first request ends', () => {
  const runs: Subject<void>[] = [];
  const executeScene = vi.fn(() => {
    const run = new Subject<void>();
    runs.push(run);
    return run;
  });
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({
    providers: [{ provide: SceneProvider, useValue: { executeScene } }],
  });
  const sceneObject = { endpointclientname: 's/1', name: 'Good night', commands: [] };
  const { element, redraw, tap } = render(Scene, { sceneObject });
  const isRunning = () => element.querySelector('.scene-line') !== null;

  tap();
  tap();
  expect(executeScene).toHaveBeenCalledTimes(2);
  expect(executeScene).toHaveBeenCalledWith(
    sceneObject,
    'odm/automation/scenes/s%2F1/scenecontroller/run',
  );
  expect(isRunning()).toBe(true);

  runs[0]?.error(new Error('late'));
  redraw();
  expect(isRunning()).toBe(false);
});
