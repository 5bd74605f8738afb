import { Environment } from '../environment.type';
import { shared } from './shared';

export const environment: Environment = {
  ...shared,
  showComponentFooter: true,
  // The phone app reports to its own Firebase project in any case.
  enableFirebaseAnalytics: !!shared.firebaseInitOptions,
};
