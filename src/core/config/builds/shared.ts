import { deployment } from '../deployment';
import { Environment } from '../environment.type';

/** What all builds have in common. */
export const shared: Environment = {
  production: true,
  envName: 'prod',
  isMobileApp: false,
  isKiosk: false,
  apiBaseUrl: deployment['apiBaseUrl'] ?? 'http://localhost:4100/api',
  apiClientId: deployment['apiClientId'] ?? 'mornvale',
};
