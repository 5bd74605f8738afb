import type { Environment } from '../core/config/environment.type';
import { clock } from '../core/time/clock';
import { below } from './address';

// How a restaurant and its menu are asked for. A new guest's page does so before the app runs
// (src/early.ts), so nothing here needs Angular or Day.js, and tools/early-script.mjs names the settings
// that are read here.

type Settings = Pick<Environment, 'apiBaseUrl' | 'supportsAPIv5'>;
type RestaurantSettings = Settings & Pick<Environment, 'apiClientId' | 'maxCalendarDayRequest'>;
type MenuSettings = Settings &
  Pick<Environment, 'requestSubcategorizedMenu' | 'include86ItemsInMenuRequestOlo'>;

/** Before version 5, the platform calls them restaurants. */
export function storesAt({ apiBaseUrl, supportsAPIv5 }: Settings) {
  return below(`${apiBaseUrl}/${supportsAPIv5 ? 'stores' : 'restaurants'}`);
}

export function orderingAt({ apiBaseUrl, supportsAPIv5 }: Settings) {
  return below(apiBaseUrl + (supportsAPIv5 ? '/olo' : ''));
}

export function isRestaurantId(idOrSlug: number | string): boolean {
  return /^\d+$/.test(`${idOrSlug}`);
}

export function restaurantRequest(
  settings: RestaurantSettings,
  idOrSlug: number | string,
  isId = isRestaurantId(idOrSlug),
) {
  const stores = storesAt(settings);
  const { supportsAPIv5, apiClientId, maxCalendarDayRequest } = settings;
  const byId =
    supportsAPIv5 && !apiClientId.includes('tarn')
      ? stores`/by-id-ref-or-slug/${idOrSlug}`
      : stores`/${idOrSlug}`;
  return {
    url: isId ? byId : stores`/byslug/${idOrSlug}`,
    params: calendarWindow(maxCalendarDayRequest || 7),
  };
}

export function menuRequest(settings: MenuSettings, id: number, includeDisabled = false) {
  const { requestSubcategorizedMenu, include86ItemsInMenuRequestOlo } = settings;
  const params: Record<string, string> = {
    cuvel: `add-restaurant-to-menu${requestSubcategorizedMenu ? ',nested-menu' : ''}`,
  };
  if (includeDisabled || include86ItemsInMenuRequestOlo) params['includedisabled'] = 'true';
  return { url: orderingAt(settings)`/restaurants/${id}/menu`, params };
}

/** Asks for the opening hours from yesterday up to some days ahead, with whatever restaurants come. */
export function calendarWindow(daysAhead: number): Record<string, string> {
  return {
    cuvel: 'calendars',
    cuvel_calendars_from: dateIn(-1),
    cuvel_calendars_to: dateIn(daysAhead),
  };
}

function dateIn(days: number): string {
  const date = new Date(clock.now());
  date.setDate(date.getDate() + days);
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return parts.map((part) => `${part}`.padStart(2, '0')).join('');
}
