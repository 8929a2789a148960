/*
 * Runs the provider, together with the draft it inherits, against Angular's HTTP testing backend.
 * The tests fill the draft either through its add and remove methods, which can set flags and
 * recolour the save button, or by assigning its fields, which does neither; that choice often
 * decides the result. What goes out is read from the recorded requests or, for a stored rule,
 * mostly straight from `changes`. Small builders supply an entry as the draft takes it, the same
 * condition as it is sent, and a stored rule.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { provideIotModule, sentRequests } from '../../testing/iot-module';
import { AutomationProvider } from './automation.provider';
import { AutomationType, type ConditionEntry, type Rule } from './rule';

/**
 * `more` is spread last and so wins over the defaults; without it the entry goes to the triggers,
 * because `addConditionDevice` looks at `deviceSelectedFrom`.
 */
const condition = (uid: string, more: Partial<ConditionEntry> = {}): ConditionEntry => ({
  uid,
  memberProperty: 'IPSOTemperature/0/sensorValue',
  memberValue: 20,
  constraint: 'gt',
  capability: 'IPSOTemperature',
  headingString: 'IS MORE THAN 20&deg;',
  deviceSelectedFrom: 'WHEN',
  ...more,
});
/**
 * The keys stand in the order in which the draft writes them, since one test compares the request
 * as text. An undefined `conditionUid` vanishes in JSON.
 */
const sent = (uid: string, conditionUid?: string) => ({
  uid,
  memberProperty: 'IPSOTemperature/0/sensorValue',
  memberValue: 20,
  constraint: 'gt',
  conditionUid,
});
/**
 * Each id gives a condition on its own device: '1' becomes uid 'device 1' with `conditionUid` '1'.
 * A condition counts as shown by its `conditionUid`, so one that the draft does not hold is a
 * hidden one.
 */
const stored = (allOranyCondition: 'ANY' | 'ALL', ...conditionUids: string[]): Rule => ({
  endpointclientname: 'r1',
  name: 'Cool down',
  ruleController: {
    enable: 1,
    allOranyCondition,
    ruleType: 'IF-THEN',
    appType: AutomationType.RULE,
    for: '0',
  },
  conditions: conditionUids.map((id) => ({ ...sent(`device ${id}`, id), constraint: 'gt' })),
  commands: [],
});

describe('AutomationProvider', () => {
  let rules: AutomationProvider;

  // The name is set directly, so `nameModified` stays false and a test for missing parts does not
  // trip over the name.
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideIotModule() });
    rules = TestBed.inject(AutomationProvider);
    rules.automationName = 'Cool down';
  });

  // Cuts off the method and address up to the first brace. With no request recorded, the empty
  // text makes `JSON.parse` throw, and the test fails here.
  function lastBody(): unknown {
    return JSON.parse(
      sentRequests()
        .at(-1)
        ?.replace(/^[^{]*/, '') ?? '',
    );
  }

  // 'b' is added first, yet 'a' leads in the request: the draft lists its triggers before its
  // further conditions. The further condition also turns ANY into ALL, and a scene command keeps
  // neither value nor heading.
  it('creates a rule from conditions, the trigger first', () => {
    rules.addConditionDevice(condition('b', { deviceSelectedFrom: 'BUT ONLY' }));
    rules.addConditionDevice(condition('a'));
    rules.addCommand({ uid: 's', commandType: 'SCENE', memberValue: 1, headingString: 'x' });
    rules.createAutomation().subscribe();

    expect(sentRequests()).toEqual([
      'POST odm/automation/rules/ ' +
        JSON.stringify({
          name: 'Cool down',
          conditions: [sent('a'), sent('b')],
          ruleController: {
            enable: 1,
            allOranyCondition: 'ALL',
            ruleType: 'IF-THEN',
            appType: 0,
            for: '0',
          },
          commands: [{ uid: 's', commandType: 1 }],
        }),
    ]);
  });

  // Without a device condition the time becomes the single condition, and the days travel inside
  // it, joined by commas.
  it('creates a rule for a time of day', () => {
    rules.addConditionTime({ hh: '07', mm: '05', ss: 0, time: '07:05' });
    rules.selectedDays = ['mon', 'fri'];
    rules.addCommand({ uid: 'r', commandType: 'AUTOMATION', memberValue: false });
    rules.createAutomation().subscribe();
    expect(lastBody()).toMatchObject({
      conditions: [{ hh: '07', mm: '05', ss: 0, days: 'mon,fri' }],
      ruleController: { allOranyCondition: 'ANY', appType: 1 },
      commands: [{ uid: 'r', commandType: 2, memberValue: false }],
    });
  });

  /** What would be sent, as far as JSON carries it. */
  function changes(...args: Parameters<AutomationProvider['changes']>): Partial<Rule> {
    return JSON.parse(JSON.stringify(rules.changes(...args))) as Partial<Rule>;
  }

  // With nothing selected, a new name brings only the name; `ruleController` goes along with every
  // change.
  it('sends only what changed', () => {
    rules.nameModified = true;
    expect(changes(stored('ANY', '1'))).toEqual({
      name: 'Cool down',
      ruleController: { allOranyCondition: 'ANY' },
    });

    // Adding a condition sets `conditionModified`. Conditions '1' and '2' are both accounted for,
    // one kept and one removed, so none is hidden and ALL falls back to ANY.
    rules.nameModified = false;
    rules.addConditionDevice(condition('a', { conditionUid: '1' }));
    rules.addConditionDevice(condition('new'));
    // The second entry has no id to remove anything by, and nothing of it may show up in the
    // request.
    rules.selectedConditions_Device_ToBeRemoved = [{ conditionUid: '2' }, {}];
    rules.addCommand({ uid: 'scene 2', commandType: 'SCENE' });
    // '9' is named here and is also the stored command's own id, but it must be sent as one
    // removal only.
    rules.selectedCommands_ToBeRemoved = [{ commandUid: '9' }];
    rules.commandModified = true;
    const scene1 = { uid: 'scene 1', commandType: 1, commandUid: '9' } as const;
    expect(changes({ ...stored('ALL', '1', '2'), commands: [scene1] })).toEqual({
      conditions: [sent('a', '1'), sent('new'), { conditionUid: '2' }],
      commands: [{ uid: 'scene 2', commandType: 1 }, { commandUid: '9' }],
      ruleController: { allOranyCondition: 'ANY' },
    });
  });

  // The stored command belongs to a device that is gone, so nobody took it out by hand. The draft
  // must find it in the stored rule and remove it itself.
  it('puts a new command in the place of one that the editor could not show', () => {
    const rule: Rule = { ...stored('ANY', '1'), commands: [{ uid: 'gone', commandType: 0 }] };
    const commands = (commandUid: string) => {
      Object.assign(rule.commands[0] ?? {}, { commandUid });
      return changes(rule).commands;
    };
    // Needed because `addCommand` does not set this flag; without it `changes` would leave the
    // commands out.
    rules.commandModified = true;
    rules.addCommand({ uid: 'r2', commandType: 'AUTOMATION', memberValue: true, commandUid: 'k1' });
    const changed = { uid: 'r2', commandType: 2, memberValue: true };
    // The new command carries the stored id, so it overwrites that command and no separate removal
    // follows.
    expect(commands('k1')).toEqual([{ ...changed, commandUid: 'k1' }]);
    // 'k1' is no longer stored: the command goes out as a new one without an id, and 'k2' is
    // removed.
    expect(commands('k2')).toEqual([changed, { commandUid: 'k2' }]);
  });

  it('goes on asking for all conditions while the editor cannot show one of them', () => {
    rules.nameModified = true;
    rules.selectedConditions_Device_When = [{ ...condition('a'), conditionUid: '1' }];
    const allOrAny = (rule: Rule) => changes(rule).ruleController?.allOranyCondition;
    // The draft holds '1' but not the other condition. Had this become ANY, '1' alone could set
    // the rule off.
    expect(allOrAny(stored('ALL', '1', 'of a lost device'))).toBe('ALL');
    expect(allOrAny(stored('ANY', '1', 'of a lost device'))).toBe('ANY');
    // With the only condition in sight, there is nothing hidden left to protect, and one trigger
    // without further conditions means ANY.
    expect(allOrAny(stored('ALL', '1'))).toBe('ANY');
  });

  // The hidden condition was one of several alternatives before. Under ALL it would have to hold
  // as well, so its id is sent as a removal.
  it('drops a trigger that nobody can see once all conditions have to hold', () => {
    const rule = stored('ANY', '1', 'of a lost device');
    rules.selectedConditions_Device_When = [{ ...condition('a'), conditionUid: '1' }];
    rules.addConditionDevice(condition('b', { deviceSelectedFrom: 'BUT ONLY' }));
    expect(changes(rule)).toEqual({
      conditions: [sent('a', '1'), sent('b'), { conditionUid: 'of a lost device' }],
      ruleController: { allOranyCondition: 'ALL' },
    });
  });

  it('has room for one trigger beside further conditions', () => {
    // Only in edit mode does taking a condition out note its id for removal; without this line the
    // last expected entry would be absent.
    rules.editMode = true;
    rules.selectedConditions_Device_When = [{ ...condition('a'), conditionUid: '1' }];
    rules.selectedConditions_Device_ButOnly = [{ ...condition('b'), conditionUid: '2' }];
    // The triggers are 'a' and 'c' for a moment; as 'b' is a further condition, all but the newest
    // are removed, which leaves 'c'.
    rules.addConditionDevice(condition('c'));
    expect(changes(stored('ALL', '1', '2')).conditions).toEqual([
      sent('c'),
      sent('b', '2'),
      { conditionUid: '1' },
    ]);
  });

  // Compares three states: the rule as opened, as it is stored by now, and as the draft shows it.
  // The draft wins, whichever way the other two differ.
  it('ends a rule as it is shown here, whatever became of it since it was opened', () => {
    const action = (uid: string, commandUid?: string) =>
      ({ uid, commandType: 1, ...(commandUid && { commandUid }) }) as const;
    const opened = { ...stored('ANY', '1', '2'), commands: [action('old', 'k1')] };
    rules.editMode = true;
    // Assigned directly, so `conditionModified` stays false. The conditions at the end of this
    // test are sent only because the stored ones have changed meanwhile.
    rules.selectedConditions_Device_When = ['1', '2'].map((id) => ({
      ...condition(`device ${id}`),
      conditionUid: id,
    }));
    rules.removeCommand(opened);
    rules.addCommand({ uid: 'new', commandType: 'SCENE' });

    // Saved before, though nobody heard of it: the second time doubles nothing.
    const saved = { ...opened, commands: [action('new', 'k2')] };
    // 'k1' is already gone and needs no removal. The command saved earlier under 'k2' is removed
    // while the same action is sent anew, which leaves one.
    expect(changes(opened, saved).commands).toEqual([action('new'), { commandUid: 'k2' }]);
    // A double that an earlier app has left goes with its twin.
    const doubled = { ...opened, commands: [action('old', 'k1'), action('old', 'k3')] };
    // 'k1' is noted by `removeCommand` and found again among the doubles, but appears once; 'k3'
    // is found by its equal content.
    expect(changes(doubled).commands).toEqual([
      action('new'),
      { commandUid: 'k1' },
      { commandUid: 'k3' },
    ]);
    // Another phone has renamed it, taken one condition out and put another one in.
    const theirs = {
      ...opened,
      name: 'Theirs',
      conditions: [sent('x', '3'), sent('device 1', '1')],
    };
    const { name, conditions } = changes(opened, theirs as Rule);
    expect(name).toBe('Cool down');
    // Condition '1' still exists and keeps its id, '2' was taken out and returns without one, and
    // '3' is removed as unknown to this draft.
    expect(conditions).toEqual([sent('device 1', '1'), sent('device 2'), { conditionUid: '3' }]);
  });

  it('stores a rule as it was when DONE was tapped', () => {
    rules.nameModified = true;
    rules.automationName = 'Warm up';
    const heard = vi.fn();
    rules.changed.subscribe(heard);
    const rule = stored('ANY', '1');
    // The draft is copied during this call, so the clearing and renaming below must not reach the
    // request, although its body is built later.
    rules.updateAutomation(rule).subscribe();
    rules.clearData();
    rules.automationName = 'Another rule';
    const http = TestBed.inject(HttpTestingController);
    // The POST does not exist until this answer arrives, because its body depends on the rule as
    // stored now.
    http.expectOne({ method: 'GET' }).flush(JSON.stringify([rule]));
    const post = http.expectOne({ method: 'POST' });
    expect(post.request.body).toContain('"name":"Warm up"');
    // Loading the rules is no change; only the answer to the POST may announce one.
    expect(heard).not.toHaveBeenCalled();
    post.flush('{}');
    expect(heard).toHaveBeenCalledTimes(1);
  });

  // No entry has an id, so device and capability decide: 3 replaces 1 and moves to the end, while
  // the humidity value 2 stays.
  it('replaces a condition on the same reading', () => {
    const humidity = { capability: 'IPSOHumidity', memberProperty: 'IPSOHumidity/0/sensorValue' };
    rules.addConditionDevice(condition('a', { memberValue: 1 }));
    rules.addConditionDevice(condition('a', { ...humidity, memberValue: 2 } as ConditionEntry));
    rules.addConditionDevice(condition('a', { memberValue: 3 }));
    expect(rules.selectedConditions_Device_When.map((entry) => entry.memberValue)).toEqual([2, 3]);
  });

  // The id is matched before the capability. By capability alone the first entry would be
  // replaced, and '1' would be lost.
  it('changes the very condition that was opened, of two on the same reading', () => {
    const [above, below] = [{ conditionUid: '1' }, { conditionUid: '2' }];
    rules.selectedConditions_Device_When = [condition('a', above), condition('a', below)];
    rules.addConditionDevice(condition('a', { ...below, memberValue: 30 }));
    const left = rules.selectedConditions_Device_When;
    expect(left.map(({ conditionUid, memberValue }) => [conditionUid, memberValue])).toEqual([
      ['1', 20],
      ['2', 30],
    ]);
  });

  // The hour keeps the form it came in: the number 7 gives '7:05 AM', the text '07' gives '07:05
  // AM'. `time24` holds the text as passed.
  it.each([
    ['00', '00', '12:00 AM'],
    [7, '05', '7:05 AM'],
    ['07', '05', '07:05 AM'],
    ['12', '00', '12:00 PM'],
    ['23', '59', '11:59 PM'],
  ])('shows %s:%s as %s', (hh, mm, time) => {
    rules.addConditionTime({ hh, mm, ss: 0, time: `${hh}:${mm}` });
    expect(rules.selectedConditions_Time).toMatchObject([{ time, time24: `${hh}:${mm}` }]);
  });

  it('shows what is missing of a rule that was to be saved, until it changes', () => {
    const missing = () =>
      (['name', 'trigger', 'action', 'days'] as const).filter((part) => rules.isMissing(part));
    rules.addConditionTime({ hh: '19', mm: '05', ss: 0, time: '19:05' });
    expect(missing()).toEqual([]);
    // Takes a snapshot of the rule. Parts are reported only while the rule still equals it, so the
    // command added next silences even the missing days.
    rules.refuse();
    expect(missing()).toEqual(['action', 'days']);
    rules.addCommand({ uid: 'p', commandType: '0', memberValue: 'true' });
    expect(missing()).toEqual([]);
    rules.refuse();
    expect(missing()).toEqual(['days']);
  });

  it('judges a new rule', () => {
    const enabled = () => rules.nextDisabledColor === '#00C9FE';
    rules.addConditionTime({ hh: 7, mm: 0, ss: 0, time: '7:0' });
    rules.addCommand({ uid: 'p', commandType: '0', memberValue: 'true' });
    expect(enabled()).toBe(false);
    rules.selectedDays = ['sun'];
    // Assigning `selectedDays` does not recolour the button, so this has to be asked for;
    // `addCommand` above did it by itself.
    rules.changeDoneColor();
    expect(enabled()).toBe(true);
    rules.automationName = '  ';
    rules.changeDoneColor();
    expect(enabled()).toBe(false);
  });

  // Without a change there is nothing to save. With the conditions untouched, a new name alone is
  // enough, but a changed command needs one in its place.
  it.each([
    [{}, false],
    [{ nameModified: true }, true],
    [{ commandModified: true }, false],
    [{ commandModified: true, nameModified: true }, false],
    [{ conditionModified: true, commandModified: true }, true],
  ])('judges an edited rule without command by %o', (flags, valid) => {
    rules.selectedConditions_Device_When = [condition('a')];
    Object.assign(rules, flags);
    expect(rules.validAutomationEditMode()).toBe(valid);
  });
});
