/*
 * Checks which value, words and constraint the page gives to a rule for different sensors, and
 * that a stored condition wins over the device's own reading. open builds the page around one
 * device with one capability instance and a fake navigation. The table then reads the rendered
 * text, confirms the page and looks for the condition in AutomationProvider.
 */
import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular/ion-nav';

import { registerIcons } from '../../../icons';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import type { SelectedCondition } from '../../../providers/automations/rule';
import type { CapabilityName, DeviceType, MemberValue } from '../../../providers/devices/device';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import { device, provideIotModule } from '../../../testing/iot-module';
import { AutomationDeviceValuePage } from './automation-device-value.page';

describe('AutomationDeviceValuePage', () => {
  beforeAll(registerIcons);

  function open(
    deviceType: DeviceType,
    capability: CapabilityName,
    instance: object,
    conditionData?: SelectedCondition,
  ) {
    // The fake answers with promises, so what follows a pop happens after the call has returned.
    const nav = {
      getActive: async () => ({ element: document.body }),
      getPrevious: async () => ({}),
      popTo: async () => true,
    };
    TestBed.configureTestingModule({
      providers: [...provideIotModule(), { provide: IonNav, useValue: nav }],
    });
    const deviceData = device(deviceType, { [capability]: [instance] });
    // The page takes its value and its memberProperty from ipsoMember, so the device has to be
    // filled before the page starts.
    TestBed.inject(IPSOProvider).fillDevicesWithIPSOValues([deviceData]);
    const fixture = TestBed.createComponent(AutomationDeviceValuePage);
    // Assigned before detectChanges, because ngOnInit reads both fields.
    const page = Object.assign(fixture.componentInstance, { deviceData, conditionData });
    fixture.detectChanges();
    return { page, text: (fixture.nativeElement as HTMLElement).textContent };
  }

  // Rows with an empty instance show the starting values: false for a contact, -20 for a
  // temperature, and -4 when the unit is F. A reported 15% is kept although the humidity range
  // begins at 20. An alarm's 255 becomes true, while its 0 stays the number 0.
  it.each<[DeviceType, CapabilityName, object, string, MemberValue, string]>([
    ['contactsensor', 'IPSOOnOffSwitch', { digitalInputState: 1 }, 'Open', true, 'IS OPENED'],
    ['contactsensor', 'IPSOOnOffSwitch', {}, 'Closed', false, 'IS CLOSED'],
    ['smokedetector', 'SensorAlarm', { state: 255 }, 'Detected', true, 'IS DETECTED'],
    ['smokedetector', 'SensorAlarm', { state: 0 }, 'Undetected', 0, 'IS UNDETECTED'],
    ['doorbell', 'IPSOOnOffSwitch', { digitalInputState: true }, 'RINGING', true, 'IS RUNG'],
    ['multisensor', 'IPSOHumidity', { sensorValue: 15 }, '15%', 15, 'IS EQUAL TO 15&#37;'],
    ['thermostat', 'IPSOTemperature', {}, '-20°', -20, 'IS EQUAL TO -20&deg;'],
    ['motionsensor', 'IPSOTemperature', { units: 'F' }, '-4°', -4, 'IS EQUAL TO -4&deg;'],
  ])(
    'a %s offers what it reports: %s %o',
    async (type, capability, instance, shown, value, words) => {
      const { page, text } = open(type, capability, instance);
      expect(text).toContain(shown);
      page.addToConditionArray();
      const rules = TestBed.inject(AutomationProvider);
      // No deviceSelectedFrom was set, so the condition lands with BUT ONLY; it is added once the
      // pop is through, hence the wait.
      await vi.waitFor(() => expect(rules.selectedConditions_Device_ButOnly).toHaveLength(1));
      const [condition] = rules.selectedConditions_Device_ButOnly;
      expect(condition).toMatchObject({
        memberValue: value,
        headingString: words,
        constraint: 'eq',
      });
    },
  );

  it('goes on from the stored condition', () => {
    const stored: SelectedCondition = {
      uid: '1',
      memberProperty: 'IPSOTemperature/0/sensorValue',
      memberValue: 18.5,
      constraint: 'lt',
      headingString: '',
      roomName: 'Hall',
    };
    // The device reports 21, yet 18.5 has to show. The room also comes from the condition, the
    // page's fallback for a device without a room name.
    const { page } = open('multisensor', 'IPSOTemperature', { sensorValue: 21 }, stored);
    expect(page).toMatchObject({ actualValue: 18.5, constraint: 'lt', _roomName: 'Hall' });
  });
});
