import type { FastifyError, FastifyReply, FastifyRequest } from 'fastify';

interface Details {
  /** Tells the app which error this is. */
  num?: number;
  code?: number | string;
  /** Identifies the texted code that the next request must include. */
  requestId?: string;
  /** Errors by field. */
  errors?: Record<string, unknown>;
  /** The same, under the name that the waitlist's API uses. */
  validation_errors?: Record<string, unknown>;
}

/** An error response. The app shows its message to the guest. */
export class PlatformError extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly details: Details = {},
  ) {
    super(message);
  }
}

/** Repeats message and details in `error`, because callers read either place. */
function errorBody(message: string, details: Details = {}) {
  return { message, ...details, error: { message, ...details } };
}

export function sendError(
  error: FastifyError | PlatformError,
  request: FastifyRequest,
  reply: FastifyReply,
): void {
  if (error instanceof PlatformError) {
    reply.code(error.status).send(errorBody(error.message, error.details));
  } else if (error.statusCode && error.statusCode < 500) {
    reply.code(error.statusCode).send(errorBody(error.message));
  } else {
    console.error(`${request.method} ${request.url} failed:`, error);
    reply.code(500).send(errorBody('Something went wrong. Please try again.'));
  }
}
