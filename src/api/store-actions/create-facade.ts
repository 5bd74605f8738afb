import { inject, ProviderToken, Type } from '@angular/core';
import { Action } from '@ngrx/store';
import { StoreHandle } from '../../core/state/root-state';

type Facts = Record<string, (...values: never[]) => Action>;

/** TypeScript joins into one what a function must take that stands for several. */
type All<Union> = (Union extends unknown ? (one: Union) => void : never) extends (
  all: infer Joined,
) => void
  ? Joined
  : never;

/**
 * A base class that has everything these give, which they do while it is injected. An editor leads from
 * each method to the one behind it.
 */
export function createFacade<Offers extends (() => object)[]>(
  ...offers: Offers
): Type<All<ReturnType<Offers[number]>>> {
  class Door {
    constructor() {
      Object.assign(this, ...offers.map((offer) => offer()));
    }
  }
  return Door as never;
}

/** These methods of a service. */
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

/** A method for each of these facts, which tells it to the state. */
export function tells<Table extends Facts>(facts: Table) {
  return (): { [Name in keyof Table]: (...values: Parameters<Table[Name]>) => void } => {
    const { dispatch } = inject(StoreHandle);
    const methods = Object.entries(facts).map(([name, fact]) => [
      name,
      (...values: never[]) => void dispatch(fact(...values)),
    ]);
    return Object.fromEntries(methods);
  };
}
