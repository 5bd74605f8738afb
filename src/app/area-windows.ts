/*
 * Binds AREA_WINDOWS to lazy loaders from the account, bag and handoff areas, so shared services
 * can open their windows without importing those areas.
 */
import type { Provider } from '@angular/core';
import { loadAzureGuard, loadSignIn } from '../account/doors';
import { loadGroupOrdering } from '../bag/doors';
import { lazy } from '../core/lazy';
import { loadTimeSelection } from '../handoff/doors';
import { AREA_WINDOWS, type AreaWindows } from '../shared/area-windows';

/** The windows of areas that shared services open. */
export const areaWindows: Provider = {
  provide: AREA_WINDOWS,
  // The keys must match AreaWindows, or the factory doesn't compile.
  useFactory: (): AreaWindows => ({
    signIn: lazy(loadSignIn),
    azureGuard: lazy(loadAzureGuard),
    groupOrdering: lazy(loadGroupOrdering),
    timeSelection: lazy(loadTimeSelection),
  }),
};
