import { libraryEnvironment } from '../../core/config/environment';
import { cleanAnalyticsPayload } from './clean-analytics-payload';

describe('cleanAnalyticsPayload', () => {
  afterEach(() => {
    libraryEnvironment.isMobileApp = false;
  });

  it.each([
    { isMobileApp: false, cleaned: { user_id: null, c: {}, e: [{ g: 0 }] } },
    { isMobileApp: true, cleaned: { c: {}, e: [{ g: 0 }] } },
  ])('removes empty values (phone app: $isMobileApp)', ({ isMobileApp, cleaned }) => {
    libraryEnvironment.isMobileApp = isMobileApp;
    const payload = { user_id: null, a: null, b: {}, c: { d: null }, e: [{ f: undefined, g: 0 }] };

    expect(cleanAnalyticsPayload(payload)).toStrictEqual(cleaned);
  });

  it('null becomes an empty payload, and plain values stay the same', () => {
    expect(cleanAnalyticsPayload(null)).toEqual({});
    expect(cleanAnalyticsPayload('nav_click')).toBe('nav_click');
  });
});
