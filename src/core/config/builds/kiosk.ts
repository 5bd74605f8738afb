import { Environment } from '../environment.type';
import { shared } from './shared';

export const environment: Environment = {
  ...shared,
  isKiosk: true,
  supportsHIM: true,
  // The footer's links leave the app, and a kiosk has no way back.
  showGlobalFooter: false,
};
