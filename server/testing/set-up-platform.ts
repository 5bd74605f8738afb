import { buildServer } from '../app.ts';
import type { Basket } from '../baskets/basket.ts';
import { Platform } from '../platform/platform.ts';

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

interface Answer {
  status: number;
  // Tests read many kinds of responses. A wrong field name fails there anyway.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
}

/** A line with brand-wide numbers: `[1201, 50011, 50101]` is a product with two options. */
export type LineShorthand = [product: number, ...options: number[]];

/** Creates a platform for one test. It's Tuesday, 9:00 in Quillhaven. */
export function setUpPlatform(now = '2026-03-10T14:00:00Z') {
  const platform = new Platform({ now: Date.parse(now) });
  // Stops the clock, so that the duration of a test doesn't matter.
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

  /** Creates a basket with these lines. The returned `send` takes URLs relative to the basket's. */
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
      send: (method: Method, rest = '', body?: object) => call(method, path + rest, body),
    };
  };

  return { platform, call, fillBasket };
}
