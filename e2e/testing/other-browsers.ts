import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { builtIn, expect, now, test as base } from './test.ts';
import { openFirefox, openWebKit, type Send } from './web-driver.ts';

export const test = base.extend<{ otherPage: OtherPage }>({
  /**
   * A page in WebKit or Firefox; the project's name says which. Playwright can only control its own
   * builds of them, which need a separate download, so the tests use the installed browsers.
   */
  otherPage: async ({ platform, platformAddress, appAddress }, use, { project, outputDir }) => {
    platform.reset(now);
    // These browsers can't redirect requests, so the scripts get the platform's address.
    const server = createServer(async ({ url }, response) => {
      const file = await fetch(appAddress + url);
      const type = file.headers.get('content-type') ?? '';
      response.writeHead(file.status, { 'content-type': type });
      if (!/html|javascript/.test(type))
        return response.end(new Uint8Array(await file.arrayBuffer()));
      const text = (await file.text()).replaceAll(builtIn, platformAddress);
      return response.end(text.replace('<title>', `<script>(${collectErrors})()</script><title>`));
    });
    await once(server.listen(0, 'localhost'), 'listening');
    const { port } = server.address() as AddressInfo;
    const send = project.name === 'WebKit' ? await openWebKit() : await openFirefox(outputDir);
    await use(new OtherPage(send, `http://localhost:${port}`));
    server.close();
  },
});

class OtherPage {
  constructor(
    private readonly send: Send,
    private readonly appAddress: string,
  ) {}

  async open(path: string): Promise<void> {
    await this.send('url', { url: this.appAddress + path });
  }

  async reload(): Promise<void> {
    await this.send('refresh');
  }

  /** Clicks a link, button or field as soon as it stands still and nothing covers it. */
  async click(name: string): Promise<void> {
    let point = {};
    await expect(async () => {
      const last = point;
      point = await this.run(findPoint, name);
      expect(point, `"${name}" stands still`).toEqual(last);
    }).toPass({ intervals: [100] });
    const actions = [
      { type: 'pointerMove', ...point },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ];
    await this.send('actions', { actions: [{ type: 'pointer', id: 'mouse', actions }] });
  }

  async fill(name: string, text: string): Promise<void> {
    await this.click(name);
    const actions = [...text].flatMap((value) => [
      { type: 'keyDown', value },
      { type: 'keyUp', value },
    ]);
    await this.send('actions', { actions: [{ type: 'key', id: 'keyboard', actions }] });
  }

  text(): Promise<string> {
    return this.run(() => document.body.innerText);
  }

  errors(): Promise<string> {
    return this.run(() => sessionStorage['errors'] as string);
  }

  private run<Args extends unknown[], Result>(
    script: (...args: Args) => Result | Promise<Result>,
    ...args: Args
  ): Promise<Result> {
    const call = { script: `return (${script})(...arguments)`, args };
    return this.send('execute/sync', call) as Promise<Result>;
  }
}

/** Collects the page's errors, also across reloads. Runs in the page, like `findPoint`. */
function collectErrors(): void {
  sessionStorage['errors'] ??= '';
  let add = (error: unknown) => void (sessionStorage['errors'] += `${error}\n`);
  addEventListener('error', ({ message }) => add(message));
  addEventListener('unhandledrejection', ({ reason }) => add(reason));
  console.error = (...parts) => add(parts.join(' '));
  // Reloading aborts requests, which is no fault of the page.
  addEventListener('beforeunload', () => (add = () => undefined));
}

/** Returns where to click an element. If it's covered, scrolls to it for the next try. */
async function findPoint(name: string): Promise<{ x: number; y: number }> {
  // With its next frame, WebKit may scroll back to the focused field.
  await new Promise(requestAnimationFrame);
  for (const element of document.querySelectorAll<HTMLInputElement>('a, button, input, iframe')) {
    const { ariaLabel, placeholder, title, textContent, labels, disabled } = element;
    const names = [ariaLabel, placeholder, title, textContent, labels?.[0]?.textContent];
    if (disabled || !names.some((text) => text?.includes(name))) continue;
    const { x, y, width, height } = element.getBoundingClientRect();
    const center = { x: Math.round(x + width / 2), y: Math.round(y + height / 2) };
    if (element.contains(document.elementFromPoint(center.x, center.y))) return center;
    element.scrollIntoView({ block: 'center' });
  }
  throw new Error(`"${name}" is missing or covered.`);
}
