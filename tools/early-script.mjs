import { readFile, writeFile } from 'node:fs/promises';
import { rolldown } from 'rolldown';
import { deploymentSettings } from './settings.mjs';

/** Puts src/early.ts into the page itself, before all that the browser has to fetch. */
export async function addEarlyScript(page) {
  const DEPLOYMENT_SETTINGS = JSON.stringify(deploymentSettings());
  const build = await rolldown({
    input: 'src/early.ts',
    transform: { define: { DEPLOYMENT_SETTINGS } },
  });
  const { output } = await build.generate({ format: 'iife', minify: true });
  const html = await readFile(page, 'utf8');
  const script = `<script>${output[0].code.trim()}</script>`;
  await writeFile(
    page,
    html.replace('<title>', (title) => script + title),
  );
}
