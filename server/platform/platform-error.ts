import type { FastifyError, FastifyReply, FastifyRequest } from 'fastify';

interface Details {
  /** The number that the app acts on. */
  num?: number;
  code?: number | string;
  /** Names the texted code that the next call must bring. */
  requestId?: string;
  /** What is wrong, by field. */
  errors?: Record<string, unknown>;
  /** The same, as the wait list writes it. */
  validation_errors?: Record<string, unknown>;
}

/** A refusal; its message is shown to the guest as it stands. */
export class PlatformError extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly details: Details = {},
  ) {
    super(message);
  }
}

/** Callers look for the message and the number in both places. */
function errorBody(message: string, details: Details = {}) {
  return { message, ...details, error: { message, ...details } };
}

export function answerFailure(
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
