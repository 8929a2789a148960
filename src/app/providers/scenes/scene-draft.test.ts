import type { Device } from '../devices/device';
import { device } from '../../testing/iot-module';
import type { Scene, SceneCommand } from './scene';
import { SceneDraft } from './scene-draft';

const COLOUR =
  'ColourControl/0/rgbValue,ColourControl/0/warmWhiteValue,ColourControl/0/coolWhiteValue';
const LEVEL = 'IPSOActuation/0/dimmer';
const ON = 'IPSOActuation/0/onOff';
const MODE = 'ClimateControl/0/controlMode';
const SET_POINT = 'IPSOSetPoint/0/setPointValue';

const devices: Device[] = [
  device('dimmer'),
  device('thermostat'),
  device('plug'),
  device('siren'),
  device('lightbulb'),
];

const command = (
  uid: string,
  memberProperty: string,
  memberValue: string | number,
  commandUid?: string,
) => ({ uid, memberProperty, memberValue, ...(commandUid && { commandUid }) }) as SceneCommand;

const stored: Scene = {
  endpointclientname: 's1',
  name: 'Evening',
  commands: [
    command('dimmer', LEVEL, 50, 'A'),
    command('thermostat', MODE, 'HEAT', 'B'),
    command('thermostat', SET_POINT, 21, 'C'),
    command('plug', ON, 'true', 'D'),
    command('lightbulb', COLOUR, '1,2,3,0,0', 'E'),
    command('lightbulb', LEVEL, 40, 'F'),
    command('gone', ON, 'true', 'G'),
  ],
};

let draft: SceneDraft;
const entry = (uid: string) => draft.selectedDevices_Scenes.find((other) => other.uid === uid)!;
const sent = (now = stored) =>
  JSON.parse(JSON.stringify(draft.changes(stored, now).commands)) as unknown[];

beforeEach(() => {
  draft = new SceneDraft();
  draft.takeUp(stored, devices);
});

it('makes one entry of what a stored scene tells a device', () => {
  expect(
    draft.selectedDevices_Scenes.map(({ headingString, subCommand }) => [
      headingString,
      subCommand?.commandUid,
    ]),
  ).toEqual([
    ['TURN ON TO 50', undefined],
    ['SET TO HEAT BY 21', 'C'],
    ['TURN ON', undefined],
    ['TURN ON TO 40', 'E'],
  ]);
  expect(draft.differsFrom(stored)).toBe(false);
});

it('sends removals, then every entry, its colour or set point first', () => {
  draft.removeStored(entry('dimmer'), stored);
  draft.addDevicesToScenes({ ...command('plug', ON, 'false'), commandUid: 'D' });
  draft.addDevicesToScenes(command('siren', ON, 'true'));
  expect(sent()).toEqual([
    { commandUid: 'A' },
    command('thermostat', SET_POINT, 21, 'C'),
    command('thermostat', MODE, 'HEAT', 'B'),
    command('lightbulb', COLOUR, '1,2,3,0,0', 'E'),
    command('lightbulb', LEVEL, 40, 'F'),
    command('plug', ON, 'false', 'D'),
    command('siren', ON, 'true'),
  ]);
});

it('leaves no colour with a bulb that is off, and nothing with a device that is out', () => {
  const off = { ...command('lightbulb', LEVEL, 0), commandUid: 'F' };
  draft.addDevicesToScenes(off);
  expect(sent()[0]).toEqual({ commandUid: 'E' });

  draft.removeStored(entry('lightbulb'), stored);
  draft.addDevicesToScenes(command('lightbulb', LEVEL, 0));
  draft.removeStored(entry('lightbulb'), stored);
  expect(sent().slice(0, 3)).toEqual([
    { commandUid: 'F' },
    { commandUid: 'E' },
    command('dimmer', LEVEL, 50, 'A'),
  ]);
});

it('sees what is new, and no difference between 50 and "50"', () => {
  const level = (value: string | number) => command('dimmer', LEVEL, value, 'A');
  const changes = [
    [level('50'), false],
    [level(51), true],
    [{ ...level(50), subCommand: command('dimmer', COLOUR, '1,2,3,0,0') }, true],
    [command('siren', ON, 'true'), true],
  ] as const;
  for (const [change, differs] of changes) {
    draft.takeUp(stored, devices);
    draft.addDevicesToScenes(change);
    expect(draft.differsFrom(stored)).toBe(differs);
  }
});

it('keeps a device that was taken out and, by the page that it had opened, put in again', () => {
  const plug = entry('plug');
  draft.removeStored(plug, stored);
  draft.addDevicesToScenes(plug);
  expect(sent()).toContainEqual(command('plug', ON, 'true', 'D'));
  expect(sent()).not.toContainEqual({ commandUid: 'D' });
});

it('holds a device once, that was away when the scene was taken up and is added again', () => {
  draft.addDevicesToScenes(command('gone', ON, 'false'));
  expect(sent()[0]).toEqual({ commandUid: 'G' });
  expect(sent().at(-1)).toEqual(command('gone', ON, 'false'));
});

it('ends as it is shown here, though another phone has changed the scene meanwhile', () => {
  const commands = [
    ...stored.commands.filter(({ commandUid }) => commandUid !== 'D'),
    command('siren', ON, 'true', 'H'),
  ];
  const before = sent();
  const expected = before.map((change) =>
    (change as SceneCommand).commandUid === 'D' ? command('plug', ON, 'true') : change,
  );
  expect(sent({ ...stored, commands })).toEqual([...expected, { commandUid: 'H' }]);
});
