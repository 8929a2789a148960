import { TestBed } from '@angular/core/testing';

import { provideIotModule, read, sentRequests } from '../../testing/iot-module';
import { SceneProvider, sceneRunPath } from './scene.provider';

const evening = { endpointclientname: 's1', name: 'Evening', commands: [] };

describe('SceneProvider', () => {
  let scenes: SceneProvider;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideIotModule() });
    scenes = TestBed.inject(SceneProvider);
  });

  it('tells no scene from no favourite', () => {
    // The flag is passed as unknown because the text 'true' must not count as a favourite; the
    // provider compares with the boolean.
    const scene = (isFavourite: unknown) => ({ ...evening, sceneController: { isFavourite } });
    expect(read(scenes.getAllFavScenes(), [])).toBeNull();
    expect(read(scenes.getAllFavScenes(), [evening, scene('true')])).toEqual([]);
    expect(read(scenes.getAllFavScenes(), [scene(false), scene(true)])).toMatchObject([
      { ...scene(true), icon: 'assets/icon/dimmer-grey.svg' },
    ]);
  });

  it('creates a scene from one entry for each device, the second command first', () => {
    const plug = { uid: 'p', memberProperty: 'IPSOActuation/0/onOff', memberValue: 'true' };
    const setPoint = { uid: 't', memberProperty: 'IPSOSetPoint/0/setPointValue', memberValue: 21 };
    const mode = { uid: 't', memberProperty: 'ClimateControl/0/controlMode', memberValue: 'HEAT' };
    scenes.addDevicesToScenes(plug);
    scenes.addDevicesToScenes({ ...mode, subCommand: setPoint, type: 'Hall' });
    // Selecting the plug again doesn't double it. It moves to the end, behind the thermostat's two
    // commands.
    scenes.addDevicesToScenes(plug);
    scenes.createScene('Evening').subscribe();

    const commands = JSON.stringify([setPoint, mode, plug]);
    expect(sentRequests()).toEqual([
      'POST odm/automation/scenes/ ' +
        `{"sceneController":{"isFavourite":false},"name":"Evening","commands":${commands}}`,
    ]);

    // With `true` a removal is also noted for the stored scene, but a uid that was not selected
    // leaves no note. The thermostat goes without one.
    scenes.removeDevicesFromScenes('nobody', true);
    scenes.removeDevicesFromScenes('p', true);
    scenes.removeDevicesFromScenes('t');
    expect(scenes.selectedDevices_Scenes).toEqual([]);
    expect(scenes.sceneDevicesToBeRemoved).toEqual([{ uid: 'p' }]);
  });

  it('keeps the last colour of each bulb', () => {
    scenes.setLightBulbData('a', '1,2,3', 4, 5);
    scenes.setLightBulbData('b', '1,1,1', 0, 0);
    // Replacing 'a' moves it behind 'b', and texts join just as numbers do.
    scenes.setLightBulbData('a', '9,9,9', '0', '7');
    expect(scenes.lightBulbArray.map(({ uid, memberValue }) => [uid, memberValue])).toEqual([
      ['b', '1,1,1,0,0'],
      ['a', '9,9,9,0,7'],
    ]);
  });

  it('changes, runs and deletes scenes', () => {
    scenes.updateScene({ commands: [{ commandUid: '7' }], name: 'Night' }, 's1').subscribe();
    // Shares its path with the update above and so goes out last, after the run and the deletion.
    scenes.setFavourite(true, evening).subscribe();
    scenes.executeScene(evening, sceneRunPath(evening)).subscribe();
    scenes.deleteScene(evening).subscribe();
    expect(sentRequests()).toEqual([
      'POST odm/automation/scenes/s1 {"commands":[{"commandUid":"7"}],"name":"Night"}',
      'POST odm/automation/scenes/s1/scenecontroller/run',
      'POST odm/automation/scenes/delete/s1',
      'POST odm/automation/scenes/s1 {"sceneController":{"isFavourite":true}}',
    ]);
  });
});
