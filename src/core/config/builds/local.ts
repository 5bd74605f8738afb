import { Environment } from '../environment.type';
import { shared } from './shared';

/** The web build against the local platform server. */
export const environment: Environment = { ...shared, production: false, envName: 'local' };
