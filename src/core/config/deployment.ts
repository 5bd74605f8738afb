/** Settings of one deployment, put into the build from the environment variables MORNVALE_*. */
declare const DEPLOYMENT_SETTINGS: Partial<Record<string, string>>;

export const deployment = DEPLOYMENT_SETTINGS;
