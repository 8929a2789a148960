/*
 * Lists, creates, changes, runs and deletes the scenes in the home's model. To run a scene, its
 * commands are put in order and handed one by one to run, which translates the command's
 * comma-separated text into members and values for home.command. Commands that cannot be carried
 * out are skipped, and the request still succeeds.
 */
import type { SimulatedHome } from '../home.ts';
import type { Command } from '../model.ts';
import { amend, known, newId, Refusal, route } from '../route.ts';

export const sceneRoutes = [
  route('IR', 'GET', 'odm/automation/scenes', ({ model }) => model.scenes),
  route('IR', 'POST', 'odm/automation/scenes', ({ model }, { json }) => {
    if (model.scenes.length >= model.limits.scenes) {
      throw new Refusal(400, { code: 2076, status: 'Limit' });
    }
    if (typeof json['name'] !== 'string') throw new Refusal(400, { status: 'No name' });
    model.scenes.push({
      endpointclientname: newId('scene'),
      name: json['name'],
      sceneController: { isFavourite: false, status: 'idle' },
      commands: amend<Command>([], 'commandUid', json['commands']),
    });
    return {};
  }),
  route('IR', 'POST', 'odm/automation/scenes/:id', ({ model }, { params, json }) => {
    const scene = known(model.scenes, params['id']);
    // Without a string as name the scene keeps the one it has.
    if (typeof json['name'] === 'string') scene.name = json['name'];
    scene.commands = amend(scene.commands, 'commandUid', json['commands']);
    // Merges: members that the body leaves out keep their values, and without a sceneController
    // nothing changes.
    Object.assign(scene.sceneController, json['sceneController']);
    return {};
  }),
  route('IR', 'POST', 'odm/automation/scenes/:id/scenecontroller/run', (home, { params }) => {
    // Sorting a copy keeps the stored order. The sort is stable, so only set points move to the
    // end and the other commands keep their sequence.
    const { commands } = known(home.model.scenes, params['id']);
    // A thermostat reports the set point of its current mode: the mode comes first.
    const inOrder = [...commands].sort((a, b) => Number(isSetPoint(a)) - Number(isSetPoint(b)));
    for (const command of inOrder) run(home, command);
    return {};
  }),
  route('IR', 'POST', 'odm/automation/scenes/delete/:id', ({ model }, { params }) => {
    model.scenes.splice(model.scenes.indexOf(known(model.scenes, params['id'])), 1);
    return {};
  }),
];

function isSetPoint({ memberProperty }: Command): boolean {
  return memberProperty?.startsWith('IPSOSetPoint') === true;
}

/** A command for a colour names three members and holds five numbers, red, green and blue first. */
function run(home: SimulatedHome, { uid, memberProperty = '', memberValue }: Command): void {
  const device = home.model.devices.find(({ endpointclientname }) => endpointclientname === uid);
  if (!device || device.status === 'offline') return;
  const paths = memberProperty.split(',').map((path) => path.split('/'));
  // A path reads capability/instance/member. The first path decides the capability and instance
  // for the whole command; from the others only the member is used.
  const [capability = '', instance] = paths[0] ?? [];
  // A path without an instance gives NaN here, finds nothing and drops the command.
  if (!device.capability[capability]?.[Number(instance)]) return;
  const numbers = String(memberValue).split(',');
  // With three paths "10,20,30,40,50" becomes "10,20,30", "40" and "50", one value for each path.
  // A single path passes its value on unsplit and with its type unchanged.
  const values =
    paths.length > 1 ? [numbers.slice(0, 3).join(','), ...numbers.slice(3)] : [memberValue];
  const changes = paths.map(([, , member = ''], index) => [member, values[index]]);
  home.command(uid, capability, Number(instance), Object.fromEntries(changes));
}
