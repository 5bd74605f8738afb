/** The configuration record of a build. */
export interface Environment {
  production: boolean;
  envName: string;
  isMobileApp: boolean;
  isKiosk: boolean;
  apiBaseUrl: string;
  apiClientId: string;
}
