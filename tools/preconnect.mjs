import { replaceTexts } from './replace-texts.mjs';
import { deploymentSettings } from './settings.mjs';

/**
 * Makes browsers connect to the platform while the first scripts load. Connecting takes three round
 * trips, which are slow on phones.
 */
export async function addPreconnect(page) {
  const { apiBaseUrl } = deploymentSettings();
  if (!apiBaseUrl) return;
  const link = `<link rel="preconnect" href="${new URL(apiBaseUrl).origin}" crossorigin>`;
  await replaceTexts(page, { '<title>': `${link}<title>` });
}
