import { InjectionToken } from '@angular/core';
import { environment } from './builds/local';
import { Environment } from './environment.type';

/** The configuration at run time, for code that is no injectable (records, pure functions). */
export const libraryEnvironment: Environment = {
  ...environment,
  loggerLevels: environment.loggerLevels || ['error', 'fatal'],
};

export const ENVIRONMENT = new InjectionToken<Environment>('ENVIRONMENT', {
  providedIn: 'root',
  factory: () => libraryEnvironment,
});
