import { rolldown } from 'rolldown';
import { replaceTexts } from './replace-texts.mjs';

/**
 * The settings that src/early.ts reads. The whole configuration would be larger than the script.
 */
const settingsRead = [
  'apiBaseUrl',
  'apiClientId',
  'supportsAPIv5',
  'maxCalendarDayRequest',
  'requestSubcategorizedMenu',
  'include86ItemsInMenuRequestOlo',
];

/** Inserts src/early.ts into the page before everything that the browser has to load. */
export async function addEarlyScript(page, environment) {
  const settings = Object.fromEntries(settingsRead.map((name) => [name, environment[name]]));
  const build = await rolldown({
    input: 'src/early.ts',
    transform: { define: { SETTINGS: JSON.stringify(settings) } },
  });
  const { output } = await build.generate({ format: 'iife', minify: true });
  const script = `<script>${output[0].code.trim()}</script>`;
  await replaceTexts(page, { '<title>': `${script}<title>` });
}
