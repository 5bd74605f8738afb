/*
 * Registers one route for each path in a table grouped by HTTP method. A route sends its table
 * entry unchanged, whatever the request holds.
 */
import type { Server } from './server.ts';

const answers = {
  GET: {
    '/countries': [],
    '/olo/migration': {},
    '/:brand/events/:restaurantId': { results: [] },
    '/transactionId': { transactionId: 't-1', orderId: 'o-1' },
  },
  POST: {
    '/olo/apple-pay/create-session': {},
    '/profiles/resendConfirmationCode': {},
  },
};

/** Services that the local platform doesn't need. They return fixed responses. */
export function stubRoutes(server: Server): void {
  for (const [method, paths] of Object.entries(answers)) {
    for (const [url, answer] of Object.entries(paths)) {
      // `answer` belongs to one pass of the loop, so each handler keeps its own.
      server.route({ method, url, handler: async () => answer });
    }
  }
}
