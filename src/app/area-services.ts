import type { Provider } from '@angular/core';
import { loadAzureGuard, loadSignIn } from '../account/lazy-loaders';
import { loadGroupOrdering } from '../bag/lazy-loaders';
import { lazy } from '../core/lazy';
import { loadTimeSelection } from '../handoff/lazy-loaders';
import { AREA_SERVICES, type AreaServices } from '../shared/area-services';

/** Lets shared services open modals of the areas, which they must not import. */
export const areaServices: Provider = {
  provide: AREA_SERVICES,
  useFactory: (): AreaServices => ({
    signIn: lazy(loadSignIn),
    azureGuard: lazy(loadAzureGuard),
    groupOrdering: lazy(loadGroupOrdering),
    timeSelection: lazy(loadTimeSelection),
  }),
};
