import { tsImport } from 'tsx/esm/api';
import { fail } from './install.mjs';
import { deploymentSettings, prefix, settingOf } from './settings.mjs';

/** Returns the configuration of a build. Exits with an error if a setting is unknown or invalid. */
export async function readConfiguration(build) {
  const variables = Object.entries(process.env).filter(([name]) => name.startsWith(prefix));
  const known = await knownSettings(build);
  for (const [variable, value] of variables) {
    if (!known.has(settingOf(variable))) {
      fail(`There is no setting ${variable}: src/core/config/ lists them.`);
    }
    if (variable.endsWith('_BASE_URL') && !/^https?:\/\/\w/.test(value)) {
      fail(`${variable} is no address that begins with https://: "${value}"`);
    }
  }

  const record = await readRecord(build, deploymentSettings());
  for (const [variable, value] of variables) {
    if (typeof record[settingOf(variable)] === 'number' && !/^\d+$/.test(value)) {
      fail(`${variable} is no number: "${value}"`);
    }
  }
  return record;
}

/**
 * Returns the names of all settings that the configuration reads. Sets each one to a value, because
 * some are only read if others are set.
 */
async function knownSettings(build) {
  const names = new Set();
  const allSet = { get: (_, name) => names.add(name) && 'https://set.example' };
  await readRecord(build, new Proxy({}, allSet));
  return names;
}

async function readRecord(build, settings) {
  const location = { origin: 'https://order.mornvale.example' };
  Object.assign(globalThis, { DEPLOYMENT_SETTINGS: settings, location });
  const file = `../src/core/config/builds/${build}.ts`;
  const { environment } = await tsImport(file, import.meta.url);
  return environment;
}
