import { replaceTexts } from './replace-texts.mjs';
import { deploymentSettings } from './settings.mjs';

/** Has browsers connect to the platform while the first scripts load: on a phone that takes three trips. */
export async function connectEarly(page) {
  const { apiBaseUrl } = deploymentSettings();
  if (!apiBaseUrl) return;
  const link = `<link rel="preconnect" href="${new URL(apiBaseUrl).origin}" crossorigin>`;
  await replaceTexts(page, { '<title>': `${link}<title>` });
}
