import { InjectionToken } from '@angular/core';
import { environment } from './builds/local';
import { Environment } from './environment.type';

/** The configuration for code without dependency injection, such as records and functions. */
export const libraryEnvironment: Environment = {
  ...environment,
  loggerLevels: environment.loggerLevels || ['error', 'fatal'],
};

export const ENVIRONMENT = new InjectionToken<Environment>('ENVIRONMENT', {
  providedIn: 'root',
  factory: () => libraryEnvironment,
});
