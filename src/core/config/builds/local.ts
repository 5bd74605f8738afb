import { Environment } from '../environment.type';
import { shared } from './shared';

/** The web site against the local platform server; also what a build that names no other gets. */
export const environment: Environment = {
  ...shared,
  production: false,
  envName: 'local',
  loggerLevels: undefined,
  radarMapStyle: new URL('/outside/map/style.json', shared.apiBaseUrl).href,
};
