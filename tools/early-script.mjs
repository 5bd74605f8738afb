import { rolldown } from 'rolldown';
import { replaceTexts } from './replace-texts.mjs';

/** What it reads of the configuration: the whole record would weigh more than the script. */
const settingsRead = [
  'apiBaseUrl',
  'apiClientId',
  'supportsAPIv5',
  'maxCalendarDayRequest',
  'requestSubcategorizedMenu',
  'include86ItemsInMenuRequestOlo',
];

/** Puts src/early.ts into the page itself, before all that the browser has to fetch. */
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
