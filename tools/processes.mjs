// Starts child processes and stops them when the script ends.
import { spawn } from 'node:child_process';
import { createConnection } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';

const running = new Set();

/** Starts a command in its own process group, so that its child processes can be stopped, too. */
export function start(command, args, options = {}) {
  const child = spawn(command, args, { stdio: 'inherit', detached: true, ...options });
  running.add(child);
  child.once('exit', () => running.delete(child));
  return child;
}

function stopAll() {
  for (const { pid } of running) {
    try {
      process.kill(-pid, 'SIGTERM');
    } catch {
      // The process has already ended.
    }
  }
}

process.on('exit', stopAll);
process.on('SIGINT', () => process.exit(130));
process.on('SIGTERM', () => process.exit(143));
process.on('SIGHUP', () => process.exit(129));

/** Runs a command and returns whether it succeeded. */
export function run(command, args, options) {
  return new Promise((resolve) => {
    start(command, args, options)
      .once('error', () => resolve(false))
      .once('exit', (code) => resolve(code === 0));
  });
}

export function isPortTaken(port) {
  return new Promise((resolve) => {
    const connection = createConnection({ port, host: 'localhost' });
    connection.once('error', () => resolve(false));
    connection.once('connect', () => {
      connection.destroy();
      resolve(true);
    });
  });
}

export async function waitForServer(url, { seconds }) {
  const end = performance.now() + seconds * 1000;
  while (performance.now() < end) {
    try {
      await fetch(url);
      return;
    } catch {
      await sleep(150);
    }
  }
  throw new Error(`${url} did not answer within ${seconds} seconds.`);
}
