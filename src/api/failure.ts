import { HttpErrorResponse, HttpHeaders } from '@angular/common/http';
import { translate } from '../core/texts/translate';
import { readStored } from '../core/browser-storage';

/** Where servers put the text of a failure, the most telling place first. */
const messagePlaces = [
  'message',
  'errors.base.0',
  'errors.email.0',
  'errors.unauthorized.0',
  'unauthorized.0',
  'errorMessage',
  'errors.0.message',
  '0.message',
  'errors.0.detail',
];

/** Fails in words for the guest; the texts of other errors are for developers. */
export class UserFacingError extends Error {
  /** `error` is the text or the answer that holds it; both stand where an `HttpErrorResponse` has them. */
  constructor(
    readonly error: unknown,
    readonly status?: number,
  ) {
    super(serverText(error));
  }
}

/** The platform says no, or a rule that holds before it is asked. */
export class RejectedError extends UserFacingError {}

/** Nothing is wrong: it tells what has become of the bag, and no other restaurant could help. */
export class BagChangedError extends RejectedError {}

/** The text and the numbers of whatever a failed call gives. */
interface FailureSummary {
  message: string;
  statusCode: number;
  /** The ordering platform's own number, 0 without one. */
  code: number;
}

export function readFailure(
  failure: unknown,
  withoutText = translate('Error.did_not_work'),
): FailureSummary {
  const number = String(
    answersIn(failure)
      .map((answer) => at(answer, 'num'))
      .find(Boolean) ?? 0,
  );
  const ownText = isConnectionError(failure) ? translate('Error.not_connected') : withoutText;
  return {
    message: serverText(failure) ?? ownText,
    statusCode: Number(at(failure, 'error.statusCode') || at(failure, 'status') || 400),
    code: Number(number.slice(number.lastIndexOf('-') + 1)),
  };
}

/** What the guest reads above a failure, wherever it happens; nothing: the page says what did not work. */
export function errorTitle(failure: unknown): string | undefined {
  return failure instanceof BagChangedError ? 'Common.Labels.heads_up' : undefined;
}

/** The ordering platform begins some of its texts with a number in brackets. */
function serverText(failure: unknown): string | undefined {
  return answersIn(failure)
    .flatMap((answer) => [answer, ...messagePlaces.map((place) => at(answer, place))])
    .map((text) => (typeof text === 'string' ? withoutMarkup(text) : undefined))
    .find(Boolean)
    ?.replace(/^\[\d+\]\s*/, '');
}

/** No answer came: the connection is gone, or the server took too long. */
export function isConnectionError(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && failure.status === 0;
}

/** Whether our own timeout has ended the request, which the server may still be working on. */
export function isTimeout(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && at(failure, 'error.type') === 'timeout';
}

/** Too slow, too early, too often: none of these judges the call itself. */
const undecided = [408, 425, 429];

/** Whether the server has turned the call down; else it was not reached, or is in trouble itself. */
export function isRejection(failure: unknown): boolean {
  if (!(failure instanceof HttpErrorResponse)) return failure instanceof RejectedError;
  const { status } = failure;
  return status >= 400 && status < 500 && !undecided.includes(status);
}

/** What the server has said: its answer and, before that, the error that some answers hold. */
function answersIn(failure: unknown): unknown[] {
  const inner = at(failure, 'error');
  const answers = inner && !(inner instanceof Error) ? answersIn(inner) : [];
  // The own text of a failed call, and what our code throws, is written for developers.
  const isForDevelopers = failure instanceof HttpErrorResponse || failure instanceof Error;
  return isForDevelopers ? answers : [...answers, failure];
}

/** What guests can read. Nothing of a page: whatever stands between us and the server may send one. */
function withoutMarkup(text: string): string {
  if (/<(!doctype|html|head|body|title|h1)\b/i.test(text)) return '';
  if (!/[<&]/.test(text)) return text;
  const spaced = text.replace(/<(?=(br|p|div|li)\b)/gi, ' <');
  const { body } = new DOMParser().parseFromString(spaced, 'text/html');
  return body.textContent.replace(/ {2,}/g, ' ').trim();
}

/** A failed call as it is written to the log. */
interface RequestErrorRecord {
  error: FailureSummary & Record<string, unknown>;
  headers: Record<string, string>;
  metadata: { traceId: string; incidentId: string };
}

export function toErrorRecord(failure: unknown): RequestErrorRecord {
  const { error, headers, incidentId, message } = Object(failure) as Partial<HttpErrorResponse> & {
    incidentId?: string;
  };
  const summary = readFailure(failure);
  // The log wants to know which call it was.
  const text = serverText(failure) ?? message ?? summary.message;
  return {
    error: { ...summary, message: text, ...(typeof error === 'object' && error) },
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
