/*
 * Starts an installed WebKit or Firefox and returns one function that sends it commands. Both ways
 * find a free port, start the browser or its driver there, wait until it responds and create a
 * session before they return. WebKit's driver gets each command as an HTTP request. Firefox gets
 * it under another name through a single socket, where the next message counts as the reply, so
 * each command has to be awaited before the next.
 */
import { once } from 'node:events';
import { mkdir, writeFile } from 'node:fs/promises';
import { connect, createServer, type AddressInfo } from 'node:net';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { isPortTaken, start, waitForServer } from '../../tools/processes.mjs';

/** Sends a WebDriver command, such as `refresh`, and returns its result. */
export type Send = (command: string, parameters?: object) => Promise<unknown>;

/** Opens WebKit, whose driver is an HTTP server. The browser closes when this process ends. */
export async function openWebKit(): Promise<Send> {
  // Xvfb picks a free display itself and prints its number, so `99` and a line break become `:99`
  // below.
  const display = start('Xvfb', ['-displayfd', '1'], { stdio: ['ignore', 'pipe', 'ignore'] });
  const [number] = (await once(display.stdout!, 'data')) as [Buffer];
  const env = {
    ...process.env,
    DISPLAY: `:${parseInt(`${number}`)}`,
    // Otherwise, WebKit asks a network's proxy even for this machine.
    no_proxy: 'localhost,127.0.0.1',
  };
  const port = await findPort();
  start('WebKitWebDriver', [`--port=${port}`], { stdio: 'ignore', env });
  const sessions = `http://127.0.0.1:${port}/session`;
  await waitForServer(sessions, { seconds: 30 });
  const post = async (url: string, parameters: object) => {
    const response = await fetch(url, { method: 'POST', body: JSON.stringify(parameters) });
    const { value } = (await response.json()) as { value: { message: string; sessionId: string } };
    if (!response.ok) throw new Error(value.message);
    return value;
  };
  const { sessionId } = await post(sessions, { capabilities: {} });
  return (command, parameters = {}) => post(`${sessions}/${sessionId}/${command}`, parameters);
}

const firefoxCommands: Record<string, string> = {
  url: 'Navigate',
  refresh: 'Refresh',
  'execute/sync': 'ExecuteScript',
  actions: 'PerformActions',
};

/** Opens Firefox, which takes the same commands through a socket and needs no driver. */
export async function openFirefox(profile: string): Promise<Send> {
  const port = await findPort();
  await mkdir(profile, { recursive: true });
  // Firefox reads this file when it starts, so the port has to be in it before that.
  await writeFile(path.join(profile, 'user.js'), `user_pref("marionette.port", ${port});`);
  start('firefox', ['--headless', '--marionette', '--profile', profile], { stdio: 'ignore' });
  while (!(await isPortTaken(port))) await sleep(100);
  const socket = connect(port, 'localhost');
  const receive = async () => {
    // A message starts with its length, such as `2:{}`.
    let message = Buffer.alloc(0);
    // Reads on until the whole message is there. For `2:{}`, the colon is at 1 and the length is
    // 2, so 3 bytes aren't enough, but 4 are.
    do {
      const [part] = (await once(socket, 'data')) as [Buffer];
      message = Buffer.concat([message, part]);
    } while (message.length <= message.indexOf(':') + parseInt(`${message}`));
    return JSON.parse(`${message.subarray(message.indexOf(':') + 1)}`) as unknown;
  };
  const request = async (command: string, parameters: object) => {
    const message = JSON.stringify([0, 1, `WebDriver:${command}`, parameters]);
    // The length counts bytes, not characters: an `é` counts as two.
    socket.write(`${Buffer.byteLength(message)}:${message}`);
    type Response = [number, number, { message: string } | null, { value: unknown } | null];
    const [, , error, result] = (await receive()) as Response;
    if (error) throw new Error(error.message);
    return result?.value;
  };
  // Firefox sends a greeting first. Left unread, it would pass for the reply to `NewSession`.
  await receive();
  await request('NewSession', {});
  return (command, parameters = {}) => request(firefoxCommands[command]!, parameters);
}

/**
 * Port 0 lets the system choose a free port. The server closes again so that the browser can
 * listen there.
 */
async function findPort(): Promise<number> {
  const server = createServer().listen(0, 'localhost');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}
