import { isPortTaken, start, waitForServer } from './processes.mjs';
import { defineSettings, deploymentSettings } from './settings.mjs';

const ports = {
  PORT: Number(process.env.PORT ?? 4200),
  PLATFORM_PORT: Number(process.env.PLATFORM_PORT ?? 4100),
};

export async function runApp() {
  for (const [setting, port] of Object.entries(ports)) {
    if (await isPortTaken(port)) {
      throw new Error(
        `Port ${port} is taken: stop what uses it, or set ${setting} to another one.`,
      );
    }
  }

  const platform = `http://localhost:${ports.PLATFORM_PORT}`;
  const app = `http://localhost:${ports.PORT}`;
  const settings = { apiBaseUrl: `${platform}/api`, ...deploymentSettings() };

  const ended = Promise.race([
    rejectOnExit(
      'The platform server',
      // The clock starts at 9:00, so restaurants are open whenever developers work.
      start('npx', [
        ...['tsx', 'server/main.ts'],
        ...['--port', `${ports.PLATFORM_PORT}`, '--clock', '09:00'],
      ]),
    ),
    rejectOnExit(
      'The app',
      start('npx', ['ng', 'serve', '--port', `${ports.PORT}`, ...defineSettings(settings)], {
        stdio: ['ignore', 'ignore', 'inherit'],
      }),
    ),
  ]);
  const ready = [platform, app].map((address) => waitForServer(address, { seconds: 120 }));
  await Promise.race([ended, Promise.all(ready)]);
  const kiosk = app.replace('localhost', 'kiosk.localhost');
  console.log(`\n  Mornvale is open: ${app}\n  As a kiosk: ${kiosk}\n  Ctrl-C closes it.\n`);
  await ended;
}

function rejectOnExit(name, child) {
  return new Promise((_, reject) => {
    child.once('exit', () => reject(new Error(`${name} has stopped: see above.`)));
  });
}
