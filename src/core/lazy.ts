import { inject, Injector, Type } from '@angular/core';

/**
 * A service whose code few visits need, and which is loaded when it is first asked for:
 * `basketActions = lazy(() => import('…').then(({ BasketActions }) => BasketActions))`.
 */
export function lazy<Service>(load: () => Promise<Type<Service>>): () => Promise<Service> {
  const injector = inject(Injector);
  return async () => injector.get(await load());
}
