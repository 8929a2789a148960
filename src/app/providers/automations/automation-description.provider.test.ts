/*
 * Pins the wording for what an automation does and for the condition that starts it, with tables
 * of device types and values run through one shared provider. Values come as booleans, numbers and
 * texts, since the provider has to cope with each form.
 */
import type { Device, DeviceType, MemberValue } from '../devices/device';
import { AutomationDescriptionProvider, shownSentence } from './automation-description.provider';

const sentences = new AutomationDescriptionProvider();
/**
 * The identifier is the same for every device, so only the type can make the sentences differ.
 */
const of = (deviceType: DeviceType): Device => ({ endpointclientname: '1', deviceType });

describe('AutomationDescriptionProvider', () => {
  it.each<[DeviceType, MemberValue, string]>([
    ['plug', true, 'TURN ON'],
    ['plugmeter', '1', 'TURN OFF'],
    ['dimmer', 0, 'TURN OFF'],
    ['dimmer', '50', 'TURN ON TO 50'],
    ['lightbulb', 99, 'TURN ON TO 100'],
    ['doorlock', 'UNLOCK', 'UNLOCK'],
    ['siren', 'true', 'ARM'],
    ['siren', false, 'DISARM'],
    ['thermostat', 'heat', 'SET TO HEAT'],
    ['thermostat', 'Auto', 'SET TO OFF'],
    ['camera', 'true', ''],
  ])('tells a %s to be %s', (deviceType, value, sentence) => {
    expect(sentences.getDescription(deviceType, value)).toBe(sentence);
    // The same value wrapped in a command must give the same sentence as the direct call.
    expect(sentences.getCommandDescription({ memberValue: value }, of(deviceType))).toBe(sentence);
  });

  it('names what happens to rules and scenes', () => {
    // Bound because the method is called below as a bare function, which would otherwise lose its
    // this.
    const command = sentences.getCommandDescription.bind(sentences);
    expect(command({ commandType: 2, memberValue: 'true' })).toBe('ACTIVATE');
    // The number 1 does not count as true: it reads DEACTIVATE, while the text "true" above reads
    // ACTIVATE.
    expect(command({ commandType: 'AUTOMATION', memberValue: 1 })).toBe('DEACTIVATE');
    expect(command({ commandType: 'SCENE' })).toBe('EXECUTE');
    expect(command({ commandType: 0, memberValue: true })).toBe('');
  });

  // The member property decides the unit: a temperature ends in °, a humidity in %. With it, even
  // a motion sensor's condition is told as a temperature.
  const temperature = 'IPSOTemperature/0/sensorValue';
  const humidity = 'IPSOHumidity/0/sensorValue';
  it.each<[DeviceType, Parameters<typeof sentences.getDescriptionForCondition>[0], string]>([
    ['doorbell', { memberValue: true }, 'IS RUNG'],
    ['contactsensor', { memberValue: 'false' }, 'IS CLOSED'],
    ['smokedetector', { memberValue: 'true' }, 'IS DETECTED'],
    ['motionsensor', { memberValue: false }, 'IS UNDETECTED'],
    [
      'motionsensor',
      { memberValue: 25, constraint: 'gt', memberProperty: temperature },
      'IS MORE THAN 25°',
    ],
    [
      'multisensor',
      { memberValue: 25, constraint: 'gt', memberProperty: temperature },
      'IS MORE THAN 25°',
    ],
    [
      'multisensor',
      { memberValue: '<b>4&deg;</b>&#37;', constraint: 'lt', memberProperty: humidity },
      'IS LESS THAN <b>4&deg;</b>&#37;%',
    ],
    [
      'thermostat',
      { memberValue: 21, constraint: 'eq', memberProperty: temperature },
      'IS EQUAL TO 21°',
    ],
    ['plug', { memberValue: true }, ''],
    ['unknown', { hh: '19', mm: '05' }, "WHEN IT'S 7:05"],
    ['unknown', { hh: 7, mm: 5 }, "WHEN IT'S 7:05"],
    ['unknown', { hh: 0, mm: 0 }, "WHEN IT'S 12:00"],
  ])('puts a condition of a %s into words', (deviceType, condition, sentence) => {
    // Times use a twelve-hour clock without AM or PM: hour 19 reads 7, hour 0 reads 12, and minute
    // 5 is padded to 05.
    const marked = sentences.getDescriptionForCondition(condition, of(deviceType));
    // Tags and entities inside a value must come out as the very characters that went in, as the
    // humidity case shows.
    expect(shownSentence(marked)).toBe(sentence);
  });
});
