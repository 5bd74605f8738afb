// npm run build:web, build:phone, build:kiosk, build:local: writes dist/web and so on.
import { requireNode, install, fail } from './install.mjs';

requireNode();
install();

const { run } = await import('./processes.mjs');
const { connectEarly } = await import('./connect-early.mjs');
const { defineSettings } = await import('./settings.mjs');
const { joinScripts } = await import('./join-scripts.mjs');
const { pickTexts } = await import('./texts.mjs');

const [build] = process.argv.slice(2);
await pickTexts();
const configuration = ['--configuration', `production,${build}`];
const done = await run('npx', [
  'ng',
  'build',
  '--stats-json',
  ...configuration,
  ...defineSettings(),
]);
if (!done) fail(`The ${build} build failed: see above.`);
await joinScripts(`dist/${build}`);
await connectEarly(`dist/${build}/index.html`);
