import { inject, ProviderToken, Type } from '@angular/core';
import { Action } from '@ngrx/store';
import { StoreHandle } from '../../core/state/root-state';

type ActionCreators = Record<string, (...values: never[]) => Action>;

/** Converts a union type into an intersection type. */
type IntersectionOf<Union> = (Union extends unknown ? (one: Union) => void : never) extends (
  all: infer Joined,
) => void
  ? Joined
  : never;

/**
 * Returns a base class that has all the methods of `sources`. Editors can jump from each method to
 * the original.
 */
export function createFacade<Sources extends (() => object)[]>(
  ...sources: Sources
): Type<IntersectionOf<ReturnType<Sources[number]>>> {
  class Facade {
    constructor() {
      Object.assign(this, ...sources.map((source) => source()));
    }
  }
  return Facade as never;
}

/** Takes these methods from a service, bound to it. */
export function methodsOf<Service extends object, Name extends keyof Service & string>(
  type: ProviderToken<Service>,
  ...names: Name[]
) {
  return (): Pick<Service, Name> => {
    const service = inject(type);
    const methods = names.map((name) => [name, (service[name] as CallableFunction).bind(service)]);
    return Object.fromEntries(methods);
  };
}

/** Returns a method for each store action, which dispatches it. */
export function dispatchersOf<Table extends ActionCreators>(actionCreators: Table) {
  return (): { [Name in keyof Table]: (...values: Parameters<Table[Name]>) => void } => {
    const { dispatch } = inject(StoreHandle);
    const methods = Object.entries(actionCreators).map(([name, create]) => [
      name,
      (...values: never[]) => void dispatch(create(...values)),
    ]);
    return Object.fromEntries(methods);
  };
}
