import type { Environment } from '../core/config/environment.type';
import { clock } from '../core/time/clock';
import { urlBuilder } from './url';

// The requests for a restaurant and its menu. For new guests, src/early.ts sends them before the
// app runs. So don't use Angular or Day.js here, and add each setting that you read to
// tools/early-script.mjs.

type Settings = Pick<Environment, 'apiBaseUrl' | 'supportsAPIv5'>;
type RestaurantSettings = Settings & Pick<Environment, 'apiClientId' | 'maxCalendarDayRequest'>;
type MenuSettings = Settings &
  Pick<Environment, 'requestSubcategorizedMenu' | 'include86ItemsInMenuRequestOlo'>;

/** Returns a builder for URLs of restaurants, which the platform calls stores since version 5. */
export function storeUrls({ apiBaseUrl, supportsAPIv5 }: Settings) {
  return urlBuilder(`${apiBaseUrl}/${supportsAPIv5 ? 'stores' : 'restaurants'}`);
}

export function orderingUrls({ apiBaseUrl, supportsAPIv5 }: Settings) {
  return urlBuilder(apiBaseUrl + (supportsAPIv5 ? '/olo' : ''));
}

export function isRestaurantId(idOrSlug: number | string): boolean {
  return /^\d+$/.test(`${idOrSlug}`);
}

export function restaurantRequest(
  settings: RestaurantSettings,
  idOrSlug: number | string,
  isId = isRestaurantId(idOrSlug),
) {
  const stores = storeUrls(settings);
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
  return { url: orderingUrls(settings)`/restaurants/${id}/menu`, params };
}

/**
 * Returns the parameters that add opening hours to restaurants, from yesterday to some days ahead.
 */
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
