import { Environment } from '../environment.type';
import { shared } from './shared';

/** On phones, this global exists before any script of the page runs. */
const { Capacitor } = globalThis as { Capacitor?: { PluginHeaders?: object[] } };
const isMobileApp = !!Capacitor?.PluginHeaders;
const isKiosk = location.hostname === 'kiosk.localhost';

/**
 * Runs the app against the local platform server, in a browser, on a phone or as a kiosk
 * (http://kiosk.localhost). This is the default build.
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
  // The local platform server accepts any value.
  tagManagerIds: ['GTM-LOCAL'],
  segmentWebWriteKey: 'local',
  radarMapStyle: new URL('/outside/map/style.json', shared.apiBaseUrl).href,
};
