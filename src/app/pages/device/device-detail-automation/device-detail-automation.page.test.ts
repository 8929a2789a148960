/*
 * Checks which command the automation page builds from a device, a stored command and changes made
 * by hand, and that it reaches the scene or the rule. Each case opens the page on a fixture
 * device, changes its fields as the controls would, and mostly finishes through a helper that
 * reads the result back from the provider. The navigation mock is shared, so a case that finishes
 * two pages clears it in between.
 */
import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';

import { registerIcons } from '../../../icons';
import { provideIotModule } from '../../../testing/iot-module';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import type { CommandEntry } from '../../../providers/automations/rule';
import type { Device } from '../../../providers/devices/device';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { AutomationDeviceDetailPage } from './device-detail-automation.page';

const MODE = 'ClimateControl/0/controlMode';
const LEVEL = 'IPSOActuation/0/dimmer';
/**
 * One path names three members. The value that goes with it has five parts, as the first member
 * takes three of them.
 */
const COLOUR =
  'ColourControl/0/rgbValue,ColourControl/0/warmWhiteValue,ColourControl/0/coolWhiteValue';

const shared = { endpointclientname: 'd', name: 'It', status: 'online', errorCode: 0 } as const;
/**
 * A function, so that each case gets fresh objects: the page writes its selection into the set
 * points themselves, and shared ones would carry it into the next case. The order counts too, as
 * cooling is expected at index 1.
 */
const thermostat = (): Device => ({
  ...shared,
  deviceType: 'thermostat',
  capabilities: ['IPSOTemperature', 'IPSOSetPoint', 'IPSOSetPoint', 'ClimateControl'],
  capability: {
    IPSOTemperature: [{ sensorValue: 20 }],
    IPSOSetPoint: [
      { applicationType: 'heat', setPointValue: 21, units: 'Cel' },
      { applicationType: 'cool', setPointValue: 25, units: 'Cel' },
    ],
    ClimateControl: [{ controlMode: 'HEAT' }],
  },
});
/**
 * Without an argument the bulb reports no colour, and the page then adds no colour to the command.
 */
const bulb = (rgbValue?: string): Device => ({
  ...shared,
  deviceType: 'lightbulb',
  capabilities: ['IPSOActuation', 'ColourControl'],
  capability: { IPSOActuation: [{ dimmer: 40 }], ColourControl: [{ rgbValue }] },
});
const lock = (lockState: boolean): Device => ({
  ...shared,
  deviceType: 'doorlock',
  capabilities: ['ZwaveBasicControl', 'DoorLockKeyPad'],
  capability: {
    ZwaveBasicControl: [{ value: 255 } as object],
    DoorLockKeyPad: [{ lockState } as object],
  },
});

describe('AutomationDeviceDetailPage', () => {
  // Serves as popTo of the stubbed navigation; a call to it is how the tests see that the page has
  // left.
  const leave = vi.fn(async () => true);

  beforeAll(registerIcons);

  beforeEach(() => {
    leave.mockClear();
    const below = {};
    const nav = {
      getActive: async () => ({ element: document.body }),
      getPrevious: async () => below,
      popTo: leave,
    };
    TestBed.configureTestingModule({
      providers: [...provideIotModule(), { provide: IonNav, useValue: nav }],
    });
  });

  function open(deviceData: Device, params: Partial<AutomationDeviceDetailPage> = {}) {
    // Comes before the component is created, because the page reads derived display values from
    // the device during init.
    TestBed.inject(IPSOProvider).fillDevicesWithIPSOValues([deviceData]);
    const fixture = TestBed.createComponent(AutomationDeviceDetailPage);
    // The fields must be set before the first change detection, which runs ngOnInit. A stored
    // command that came later would not be filled in.
    const page = Object.assign(fixture.componentInstance, { deviceData }, params);
    fixture.detectChanges();
    return page;
  }

  /** What the scene or the rule has once the page is done, however often it is told so. */
  async function done(page: AutomationDeviceDetailPage) {
    // Holds on to the array as it was before the command arrived. It must still be empty
    // afterwards, so the provider has to replace the array rather than add to it, and the result
    // is read afresh below.
    const { selectedDevices_Scenes: scene } = TestBed.inject(SceneProvider);
    page.addToDeviceArray();
    // Stands for a second tap on Done, which must not leave the page twice.
    page.addToDeviceArray();
    await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce());
    expect(scene).toEqual([]);
    return page.fromScenes
      ? TestBed.inject(SceneProvider).selectedDevices_Scenes[0]
      : TestBed.inject(AutomationProvider).selectedCommands[0];
  }

  it('gives a rule the mode alone, a scene the set point with it', async () => {
    const toCool = (page: AutomationDeviceDetailPage) => {
      const cool = page._setpointCaps[1]!;
      // Acts as the switch of the cooling set point would: first the flag, then the page is told.
      // The page derives the mode from it and clears the flag of the heating one, which the
      // device's own mode had set.
      cool.selected = true;
      page.setThermostatStatus(cool);
      expect(page._setpointCaps.map(({ selected }) => selected)).toEqual([false, true]);
      // Switching the mode brings in that set point's own value, 25. The 24 that follows stands
      // for a move of the slider.
      expect(page._tempValue).toBe(25);
      page._tempValue = 24;
      return page;
    };
    const mode = { memberProperty: MODE, memberValue: 'COOL' };
    const ofRule = await done(toCool(open(thermostat())));
    expect(ofRule).toMatchObject({ ...mode, headingString: 'SET TO COOL', commandType: 0 });
    // The 24 leaves no trace here, as the page adds a set point only for a scene.
    expect(ofRule).not.toHaveProperty('subCommand');

    leave.mockClear();
    const stored: CommandEntry = {
      uid: 'd',
      memberProperty: MODE,
      memberValue: 'HEAT',
      commandUid: 'm',
      setPointValue: 19,
      subCommand: { uid: 'd', memberProperty: 'IPSOSetPoint/0/setPointValue', commandUid: 's' },
    };
    const page = open(thermostat(), { fromScenes: true, commandData: [stored] });
    // The scene's own 19 wins over the 21 that the device has for heating.
    expect(page._tempValue).toBe(19);
    // The mode and the set point change, but both uids stay. "m" is found through the prefix
    // "ClimateControl/0", and "s" through the capability name alone, so it is kept although the
    // index goes from 0 to 1.
    expect(await done(toCool(page))).toMatchObject({
      ...mode,
      commandUid: 'm',
      headingString: 'SET TO COOL BY 24',
      setPointValue: 24,
      subCommand: {
        memberProperty: 'IPSOSetPoint/1/setPointValue',
        memberValue: 24,
        commandUid: 's',
      },
    });
  });

  it('opens a stored "off" as off, whatever the thermostat does', () => {
    // The stored mode is in lower case and has no set point. The page turns it into upper case
    // before comparing, and for "OFF" it takes 0 as the temperature.
    const commandData = [{ uid: 'd', memberProperty: MODE, memberValue: 'off' }];
    const page = open(thermostat(), { fromScenes: true, commandData });
    expect(page).toMatchObject({ _selectedMode: 'OFF', _tempValue: 0, _disableSlider: true });
    // The device is heating, so its set point was selected first; filling in the stored command
    // has to undo that.
    expect(page._setpointCaps.some(({ selected }) => selected)).toBe(false);
  });

  // Full level is sent as 99 while the heading still says 100; 50 is sent as it is. The colour
  // "1,2,3" gets two zeros for the white values the bulb does not report. At level 0 the colour is
  // left out, even though the bulb has one.
  it.each([
    [
      'a colour',
      bulb('1,2,3'),
      100,
      { memberValue: 99, headingString: 'TURN ON TO 100' },
      '1,2,3,0,0',
    ],
    ['no known colour', bulb(), 50, { memberValue: 50 }, undefined],
    ['no light', bulb('1,2,3'), 0, { memberValue: 0, headingString: 'TURN OFF' }, undefined],
  ])('sets a bulb with %s', async (_, device, level, command, colour) => {
    // A colour kept for another bulb. At level 0 the page forgets the colour of its own device,
    // and the count at the end shows that this one survives.
    TestBed.inject(SceneProvider).setLightBulbData('other', '9,9,9', 0, 0);
    const page = open(device, { fromScenes: true });
    page._dimValue = level;
    const entry = await done(page);
    expect(entry).toMatchObject({ memberProperty: LEVEL, ...command });
    expect(entry?.subCommand?.memberValue).toBe(colour);
    if (colour) expect(entry?.subCommand?.memberProperty).toBe(COLOUR);
    expect(TestBed.inject(SceneProvider).lightBulbArray).toHaveLength(1);
  });

  it('takes a lock as it stands, and as it is turned', async () => {
    const memberProperty = 'DoorLockKeyPad/0/lockState';
    // Nothing is stored and nothing is changed, so the command comes from the state of the device:
    // true becomes LOCK.
    expect(await done(open(lock(true)))).toMatchObject({ memberProperty, memberValue: 'LOCK' });
    leave.mockClear();
    const page = open(lock(true));
    // Writes the value as the switch would; the page takes its command from the first row.
    page._deviceDisplayObj[0]!.value = false;
    expect(await done(page)).toMatchObject({ memberValue: 'UNLOCK', headingString: 'UNLOCK' });
  });

  it('hands back what is stored for a device that does not answer', async () => {
    const stored: CommandEntry = {
      uid: 'd',
      memberProperty: MODE,
      memberValue: 'HEAT',
      headingString: 'SET TO HEAT BY 21',
      roomName: 'Hall',
      commandUid: 'm',
      setPointValue: 21,
      subCommand: { uid: 'd', memberProperty: 'IPSOSetPoint/0/setPointValue', memberValue: 21 },
    };
    // Offline and without capabilities, so the stored command is all the page has to go by.
    const device: Device = { ...shared, deviceType: 'thermostat', status: 'offline' };
    const page = open(device, { fromScenes: true, commandData: [stored] });
    expect(page).toMatchObject({ _tempValue: 21, _disableSlider: true });
    // With nothing changed by hand, the page returns a copy of the stored entry instead of
    // building a new one, which keeps the heading and the sub-command whole. It does not set
    // commandType on this path; the scene provider adds that.
    expect(await done(page)).toEqual({ ...stored, commandType: 0 });
  });

  it('has no command for a device without a control', async () => {
    const page = open({
      ...shared,
      deviceType: 'camera',
      capabilities: ['Media'],
      capability: { Media: [{}] },
    });
    page.addToDeviceArray();
    // Lets pending promises run first, so that a late departure would be noticed as well.
    await new Promise((resolve) => setTimeout(resolve));
    expect(leave).not.toHaveBeenCalled();
    expect(TestBed.inject(AutomationProvider).selectedCommands).toEqual([]);
  });
});
