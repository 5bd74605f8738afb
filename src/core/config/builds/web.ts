/*
 * Adds the footer at the end of pages to the shared settings.
 */
import { Environment } from '../environment.type';
import { shared } from './shared';

export const environment: Environment = { ...shared, showComponentFooter: true };
