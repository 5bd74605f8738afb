import { buildServer } from '../app.ts';
import type { Basket } from '../baskets/basket.ts';
import { Platform } from '../platform/platform.ts';

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

interface Answer {
  status: number;
  // Tests look into many shapes; a wrong name fails there by itself.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
}

/** A line by its brand-wide number: `[1201, 50011, 50101]` has two options. */
export type LineShorthand = [product: number, ...options: number[]];

/** A platform of its own with a guest in front of it: Tuesday, nine o'clock in Quillhaven. */
export function openPlatform(now = '2026-03-10T14:00:00Z') {
  const platform = new Platform({ now: Date.parse(now) });
  // The seconds that a test takes do not count.
  platform.clock.setSpeed(0);
  platform.clock.set(Date.parse(now));
  const server = buildServer(platform);

  const call = async (
    method: Method,
    path: string,
    body?: object,
    headers: Record<string, string> = {},
  ): Promise<Answer> => {
    const answer = await server.inject({
      method,
      url: path,
      headers,
      ...(body && { payload: body }),
    });
    return { status: answer.statusCode, body: answer.json() };
  };

  /** Opens a basket and fills it; the calls on it need only the rest of its address. */
  const fillBasket = async (restaurantId: number, ...lines: LineShorthand[]) => {
    const created = await call('POST', '/api/olo/baskets/create', { vendorid: restaurantId });
    const path = `/api/olo/baskets/${created.body.id}`;
    const products = lines.map(([product, ...options]) => ({
      productid: restaurantId * 10_000 + product,
      quantity: 1,
      choices: options.map((option) => ({ choiceid: restaurantId * 100_000 + option })),
    }));
    const added = await call('POST', `${path}/products/batch`, { products });
    return {
      id: created.body.id as string,
      basket: added.body.basket as Basket,
      errors: (added.body.errors ?? []) as { message: string }[],
      ask: (method: Method, rest = '', body?: object) => call(method, path + rest, body),
    };
  };

  return { platform, call, fillBasket };
}
