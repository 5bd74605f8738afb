import type { FastifyRequest } from 'fastify';

/** The address that the caller reached the platform at: pictures and pages are linked from it. */
export function originOf(request: Pick<FastifyRequest, 'protocol' | 'host'>): string {
  return `${request.protocol}://${request.host}`;
}
