/*
 * Keeps the home's automation rules: lists them, adds, changes and deletes them in the shared
 * model. A rule is looked up with `known`, so an unknown identifier ends in a 404 before anything
 * changes. Conditions and commands pass through `changed`, which merges what the request names
 * into what is stored.
 */
import type { AutomationRule, Command } from '../model.ts';
import { known, newId, Refusal, route } from '../route.ts';

export const automationRoutes = [
  route('IR', 'GET', 'odm/automation/rules', ({ model }) => model.rules),
  route('IR', 'GET', 'odm/automation/rules/:id', ({ model }, { params }) =>
    known(model.rules, params['id']),
  ),
  route('IR', 'POST', 'odm/automation/rules', ({ model }, { json }) => {
    if (model.rules.length >= model.limits.rules) throw new Refusal(400, { code: 2076 });
    if (typeof json['name'] !== 'string') throw new Refusal(400, { status: 'No name' });
    // Starting from an empty list gives every condition or command sent without an identifier a
    // new one.
    model.rules.push({
      endpointclientname: newId('rule'),
      name: json['name'],
      ruleController: json['ruleController'] as AutomationRule['ruleController'],
      conditions: changed<AutomationRule['conditions'][0]>([], 'conditionUid', json['conditions']),
      commands: changed<Command>([], 'commandUid', json['commands']),
      eventSeverity: 'Info',
    });
    return {};
  }),
  ...(['POST', 'PUT'] as const).map((method) =>
    route('IR', method, 'odm/automation/rules/:id', ({ model }, { params, json }) => {
      const rule = known(model.rules, params['id']);
      if (typeof json['name'] === 'string') rule.name = json['name'];
      if (typeof json['eventSeverity'] === 'string') rule.eventSeverity = json['eventSeverity'];
      rule.conditions = changed(rule.conditions, 'conditionUid', json['conditions']);
      rule.commands = changed(rule.commands, 'commandUid', json['commands']);
      // Merged member by member: what the request leaves out stays, and without a `ruleController`
      // nothing changes.
      rule.ruleController = { ...rule.ruleController, ...(json['ruleController'] as object) };
      return {};
    }),
  ),
  route('IR', 'DELETE', 'odm/automation/rules/:id', ({ model }, { params }) => {
    // `known` has to throw first: an index of -1 would make `splice` take out the last rule.
    model.rules.splice(model.rules.indexOf(known(model.rules, params['id'])), 1);
    return {};
  }),
];

/**
 * The order counts, since the first condition can be the trigger: what an update names comes first,
 * as it names it, and what it leaves alone follows. An entry with its identifier alone goes.
 */
function changed<T extends object>(stored: T[], idMember: keyof T, changes: unknown): T[] {
  // With [a, b, c] stored, the changes [c with members, a alone] give [c, b]. Anything but an
  // array names nothing and leaves the stored list as it is.
  const named = Array.isArray(changes) ? (changes as T[]) : [];
  const kept = named
    .filter((entry) => entry[idMember] === undefined || Object.keys(entry).length > 1)
    .map((entry) => ({ ...entry, [idMember]: entry[idMember] ?? newId('entry') }));
  // Includes the identifiers of entries that go, so that their stored versions are not kept below.
  const ids = new Set(named.map((entry) => entry[idMember]));
  return [...kept, ...stored.filter((entry) => !ids.has(entry[idMember]))];
}
