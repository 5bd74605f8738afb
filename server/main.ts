import { parseArgs } from 'node:util';
import { buildServer } from './app.ts';
import { Platform } from './platform/platform.ts';

const { values: flags } = parseArgs({
  options: {
    port: { type: 'string', default: process.env['PLATFORM_PORT'] ?? '4100' },
    host: { type: 'string', default: process.env['PLATFORM_HOST'] ?? 'localhost' },
    clock: { type: 'string' },
  },
});

const platform = new Platform({ print: console.log });
if (flags.clock) platform.clock.set(Date.parse(flags.clock));

const server = buildServer(platform);
try {
  await server.listen({ port: Number(flags.port), host: flags.host });
  console.log(`The ordering platform answers at http://${flags.host}:${flags.port}`);
} catch (failure) {
  const taken = (failure as NodeJS.ErrnoException).code === 'EADDRINUSE';
  console.error(
    taken ? `Port ${flags.port} is taken: choose another one with --port.` : `${failure}`,
  );
  process.exit(1);
}
