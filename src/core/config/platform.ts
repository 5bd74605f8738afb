/**
 * The variables MORNVALE_* of the build: MORNVALE_API_BASE_URL arrives as `apiBaseUrl`. What is not
 * set falls back to the local platform server, and keys to nothing.
 */
declare const DEPLOYMENT_SETTINGS: Partial<Record<string, string>>;

export const settings = DEPLOYMENT_SETTINGS;

export const {
  apiBaseUrl = 'http://localhost:4100/api',
  /** Names the brand to the platform; also the pass phrase of the stored state. */
  apiClientId = 'mornvale',
} = settings;
