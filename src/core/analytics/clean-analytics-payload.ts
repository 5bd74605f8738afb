import { libraryEnvironment } from '../config/environment';

/** Takes out of a payload, in place, what says nothing: null, absent and empty values. */
export function cleanAnalyticsPayload(payload: unknown): unknown {
  if (payload === null || payload === undefined) return {};
  if (typeof payload !== 'object') return payload;

  const fields = payload as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    if (value === null || value === undefined) {
      // On the web, an empty user id tells that nobody is signed in.
      if (libraryEnvironment.isMobileApp || name !== 'user_id') delete fields[name];
    } else if (typeof value === 'object') {
      if (Object.keys(value).length) cleanAnalyticsPayload(value);
      else delete fields[name];
    }
  }
  return payload;
}
