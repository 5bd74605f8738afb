import { HttpErrorResponse, HttpHeaders } from '@angular/common/http';
import { readStored } from './browser-storage';

/** Where servers put the text of a failure, the most telling place first. */
const messagePlaces = [
  'error.message',
  'error.errors.base.0',
  'error.errors.email.0',
  'error.errorMessage',
  'message',
  'error.errors.0.message',
  'error.error.0.message',
  'error.errors.0.detail',
  'error',
];

/** The text and the numbers of whatever a failed call gives. */
export interface FailureSummary {
  message: string;
  statusCode: number;
  /** The ordering platform's own number, 0 without one. */
  code: number;
}

export function readFailure(failure: unknown): FailureSummary {
  const message = messagePlaces
    .map((place) => at(failure, place))
    .find((text) => typeof text === 'string' && text !== '');
  const number = String(at(failure, 'error.num') || 0);
  return {
    message: (message as string | undefined) ?? 'Something went wrong',
    statusCode: Number(at(failure, 'error.statusCode') || at(failure, 'status') || 400),
    code: Number(number.slice(number.lastIndexOf('-') + 1)),
  };
}

/** A failed call as it is written to the log. */
export interface RequestErrorRecord {
  error: FailureSummary & Record<string, unknown>;
  headers: Record<string, string>;
  metadata: { traceId: string; incidentId: string };
}

export function toErrorRecord(failure: unknown): RequestErrorRecord {
  const { error, headers, incidentId } = Object(failure) as Partial<HttpErrorResponse> & {
    incidentId?: string;
  };
  return {
    error: { ...readFailure(failure), ...(typeof error === 'object' && error) },
    headers: textsOf(headers),
    metadata: {
      traceId: readStored('sessionStorage', 'cv_trace_id') ?? 'not available',
      incidentId: incidentId ?? 'not available',
    },
  };
}

function textsOf(headers = new HttpHeaders()): Record<string, string> {
  return Object.fromEntries(
    headers.keys().map((name) => [name, headers.getAll(name)?.join(', ') ?? '']),
  );
}

/** What lies at a path such as "errors.0.message", if anything. */
function at(source: unknown, path: string): unknown {
  return path
    .split('.')
    .reduce<unknown>((value, field) => (value as Record<string, unknown> | null)?.[field], source);
}
