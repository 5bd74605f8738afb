import type { FastifyRequest } from 'fastify';

/** Returns the origin that the caller used. Links to pictures and pages start with it. */
export function originOf(request: Pick<FastifyRequest, 'protocol' | 'host'>): string {
  return `${request.protocol}://${request.host}`;
}
