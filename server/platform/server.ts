import type { TypeBoxTypeProvider } from '@fastify/type-provider-typebox';
import type {
  FastifyBaseLogger,
  FastifyInstance,
  RawReplyDefaultExpression,
  RawRequestDefaultExpression,
  RawServerDefault,
} from 'fastify';
import type { User } from '../users/user.ts';

/** What each area hangs its routes on: a route's schemas check and type what arrives. */
export type Server = FastifyInstance<
  RawServerDefault,
  RawRequestDefaultExpression,
  RawReplyDefaultExpression,
  FastifyBaseLogger,
  TypeBoxTypeProvider
>;

declare module 'fastify' {
  interface FastifyRequest {
    /** Who the access token names; a guest sends none. */
    user: User | undefined;
  }
  interface FastifyContextConfig {
    /** The route wants another token than the access token and looks at it itself. */
    readsOwnToken?: boolean;
  }
}
