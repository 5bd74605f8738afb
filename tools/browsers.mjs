// Finds browsers for the tests. Installs Debian's packages of a missing one when run as root.
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';

const chromiumNames = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const chromeOnMac = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

const browsers = {
  Chromium: {
    find: () => [process.env.CHROMIUM, ...chromiumNames.map(onPath), chromeOnMac].find(exists),
    packages: ['chromium'],
  },
  Firefox: { find: () => onPath('firefox'), packages: ['firefox-esr'] },
  // WebKit has no headless mode, so it also needs a virtual display.
  WebKit: {
    find: () => onPath('Xvfb') && onPath('WebKitWebDriver'),
    packages: ['xvfb', 'webkit2gtk-driver'],
  },
};

const exists = (file) => Boolean(file) && existsSync(file);

function onPath(program) {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  return folders.map((folder) => path.join(folder, program)).find(exists);
}

function install(packages) {
  if (process.getuid?.() !== 0 || spawnSync('apt-get', ['--version']).status !== 0) return;
  console.log(`Installing ${packages.join(' and ')} …`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const options = { stdio: ['ignore', 'ignore', 'inherit'], env };
  spawnSync('apt-get', ['update', '-qq'], options);
  spawnSync('apt-get', ['install', '-y', '-qq', ...packages], options);
}

/** Returns the path of a browser, or `undefined` if it's missing and can't be installed. */
export function findBrowser(name) {
  const { find, packages } = browsers[name];
  if (!find()) install(packages);
  return find();
}
