import { Environment } from '../environment.type';
import { shared } from './shared';

/** A phone tells of its plug-ins before any script of the page runs. */
const { Capacitor } = globalThis as { Capacitor?: { PluginHeaders?: object[] } };
const isMobileApp = !!Capacitor?.PluginHeaders;
const isKiosk = location.hostname === 'kiosk.localhost';

/**
 * The app against the local platform server: in a browser, on a phone, or as a kiosk under the address
 * http://kiosk.localhost; also what a build that names no other gets.
 */
export const environment: Environment = {
  ...shared,
  production: false,
  envName: 'local',
  isMobileApp,
  enableNativeHTTP: isMobileApp,
  isKiosk,
  supportsHIM: isKiosk,
  showGlobalFooter: !isKiosk,
  showComponentFooter: true,
  loggerLevels: undefined,
  // Any will do for the stand-ins of the local platform server.
  tagManagerIds: ['GTM-LOCAL'],
  segmentWebWriteKey: 'local',
  radarMapStyle: new URL('/outside/map/style.json', shared.apiBaseUrl).href,
};
