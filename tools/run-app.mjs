import { isTaken, start, untilAnswered } from './processes.mjs';
import { defineSettings, deploymentSettings } from './settings.mjs';

const ports = {
  PORT: Number(process.env.PORT ?? 4200),
  PLATFORM_PORT: Number(process.env.PLATFORM_PORT ?? 4100),
};

export async function runApp() {
  for (const [setting, port] of Object.entries(ports)) {
    if (await isTaken(port)) {
      throw new Error(
        `Port ${port} is taken: stop what uses it, or set ${setting} to another one.`,
      );
    }
  }

  const platform = `http://localhost:${ports.PLATFORM_PORT}`;
  const app = `http://localhost:${ports.PORT}`;
  const settings = { apiBaseUrl: `${platform}/api`, ...deploymentSettings() };

  const ended = Promise.race([
    untilExit(
      'The platform server',
      // Breakfast is served at any hour.
      start('npx', [
        ...['tsx', 'server/main.ts'],
        ...['--port', `${ports.PLATFORM_PORT}`, '--clock', '09:00'],
      ]),
    ),
    untilExit(
      'The app',
      start('npx', ['ng', 'serve', '--port', `${ports.PORT}`, ...defineSettings(settings)], {
        stdio: ['ignore', 'ignore', 'inherit'],
      }),
    ),
  ]);
  const ready = [platform, app].map((address) => untilAnswered(address, { seconds: 120 }));
  await Promise.race([ended, Promise.all(ready)]);
  const kiosk = app.replace('localhost', 'kiosk.localhost');
  console.log(`\n  Mornvale is open: ${app}\n  As a kiosk: ${kiosk}\n  Ctrl-C closes it.\n`);
  await ended;
}

function untilExit(name, child) {
  return new Promise((_, reject) => {
    child.once('exit', () => reject(new Error(`${name} has stopped: see above.`)));
  });
}
