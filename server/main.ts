import { parseArgs } from 'node:util';
import { buildServer } from './app.ts';
import { Platform } from './platform/platform.ts';
import { parseClock } from './platform/zone.ts';

const { values: flags } = parseArgs({
  options: {
    port: { type: 'string', default: process.env['PLATFORM_PORT'] ?? '4100' },
    host: { type: 'string', default: process.env['PLATFORM_HOST'] ?? 'localhost' },
    /** "09:00" means today in Quillhaven. A full date such as "2026-03-10T14:00:00Z" works too. */
    clock: { type: 'string' },
  },
});

function fail(message: string): never {
  console.error(message);
  process.exit(1);
}

const now = flags.clock === undefined ? undefined : parseClock(flags.clock);
if (Number.isNaN(now)) fail(`--clock ${flags.clock} is no time: write 09:00 or a whole date.`);

const server = buildServer(new Platform({ print: console.log, now }));
try {
  await server.listen({ port: Number(flags.port), host: flags.host });
  console.log(`The ordering platform answers at http://${flags.host}:${flags.port}`);
} catch (failure) {
  const isTaken = (failure as NodeJS.ErrnoException).code === 'EADDRINUSE';
  fail(isTaken ? `Port ${flags.port} is taken: choose another one with --port.` : `${failure}`);
}
