export const prefix = 'MORNVALE_';

/**
 * Reads the deployment settings: MORNVALE_API_BASE_URL=https://… sets `apiBaseUrl` of the
 * configuration. Settings that are missing keep their safe local default.
 */
export function deploymentSettings(variables = process.env) {
  return Object.fromEntries(
    Object.entries(variables)
      .filter(([variable]) => variable.startsWith(prefix))
      .map(([variable, value]) => [settingOf(variable), value]),
  );
}

export function settingOf(variable) {
  const name = variable.slice(prefix.length).toLowerCase();
  return name.replace(/_(\w)/g, (_, letter) => letter.toUpperCase());
}

export function variableOf(setting) {
  return prefix + setting.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase();
}

/** Returns the arguments that pass the settings to the compiler. */
export function defineSettings(settings = deploymentSettings()) {
  return ['--define', `DEPLOYMENT_SETTINGS=${JSON.stringify(settings)}`];
}
