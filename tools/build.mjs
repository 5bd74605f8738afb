// npm run build:web, build:phone, build:kiosk: writes dist/web, dist/phone or dist/kiosk.
import { requireNode, install, fail } from './install.mjs';

requireNode();
install();

const { run } = await import('./processes.mjs');
const { defineSettings } = await import('./settings.mjs');

const [build] = process.argv.slice(2);
const configuration = ['--configuration', `production,${build}`];
const done = await run('npx', ['ng', 'build', ...configuration, ...defineSettings()]);
if (!done) fail(`The ${build} build failed: see above.`);
