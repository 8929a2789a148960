import type { Settings } from './settings';

/** From settings.local.json, which stays out of the repository; undefined without that file. */
declare const LOCAL_SETTINGS: Partial<Settings> | undefined;

/** At the desk the simulated gateway answers under the page's own host name. */
export const buildSettings: Partial<Settings> = {
  dslUrl: `${location.hostname}:8080`,
  ...LOCAL_SETTINGS,
};
