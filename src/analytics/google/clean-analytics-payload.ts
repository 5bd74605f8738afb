import { libraryEnvironment } from '../../core/config/environment';
import { removePersonalData } from './safe-url';

/** Returns a copy without null, undefined and empty values, and without personal data in URLs. */
export function cleanAnalyticsPayload(payload: unknown): unknown {
  if (payload === null || payload === undefined) return {};
  if (typeof payload === 'string') return removePersonalData(payload);
  if (Array.isArray(payload)) return payload.filter(hasValue).map(cleanAnalyticsPayload);
  if (typeof payload !== 'object') return payload;

  const cleaned = Object.entries(payload)
    // On the web, a null user id means that nobody is signed in.
    .filter(
      ([name, value]) => hasValue(value) || (name === 'user_id' && !libraryEnvironment.isMobileApp),
    )
    .map(([name, value]) => [name, value && cleanAnalyticsPayload(value)]);
  return Object.fromEntries(cleaned);
}

function hasValue(value: unknown): boolean {
  if (value === null || value === undefined) return false;
  return typeof value !== 'object' || Object.keys(value).length > 0;
}
