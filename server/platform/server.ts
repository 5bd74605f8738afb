import type { TypeBoxTypeProvider } from '@fastify/type-provider-typebox';
import type {
  FastifyBaseLogger,
  FastifyInstance,
  RawReplyDefaultExpression,
  RawRequestDefaultExpression,
  RawServerDefault,
} from 'fastify';
import type { User } from '../users/user.ts';

/** The Fastify server. Its routes get the types of their schemas. */
export type Server = FastifyInstance<
  RawServerDefault,
  RawRequestDefaultExpression,
  RawReplyDefaultExpression,
  FastifyBaseLogger,
  TypeBoxTypeProvider
>;

declare module 'fastify' {
  interface FastifyRequest {
    /** The user of the access token. Undefined for signed-out guests. */
    user: User | undefined;
  }
  interface FastifyContextConfig {
    /** Set if the route reads the token itself, because it isn't an access token. */
    readsOwnToken?: boolean;
  }
}
