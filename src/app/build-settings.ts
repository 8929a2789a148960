import type { Settings } from './settings';

/** A delivered build changes no setting; builds for the desk put their own file in this one's place. */
export const buildSettings: Partial<Settings> = {};
