/*
 * Overrides the shared settings for phones; keys after the spread win.
 */
import { Environment } from '../environment.type';
import { shared } from './shared';

export const environment: Environment = { ...shared, isMobileApp: true, enableNativeHTTP: true };
