import { nameError } from '../../providers/name-rule';

export function sceneNameError(name: string): string {
  return nameError(name, 'Scene Name cannot be more than 16 characters.');
}
