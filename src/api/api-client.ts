import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ENVIRONMENT } from '../core/config/environment';
import { below } from './address';
import { ApiHelper, CuvelRequestOptions } from './api-helper';

type Method = CuvelRequestOptions['method'];
type RequestOptions = Omit<CuvelRequestOptions, 'method' | 'url'>;

/** What the API clients have in common: where the platform is, and two ways to ask it. */
export abstract class ApiClient {
  protected readonly apiHelper = inject(ApiHelper);
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly platform = below(this.environment.apiBaseUrl);

  /** Equal reads share one call, and a failure is logged. */
  protected request<Result>(
    method: Method,
    url: string,
    options?: RequestOptions,
  ): Promise<Result> {
    return firstValueFrom(this.apiHelper.cuvelRequest<Result>({ method, url, ...options }));
  }

  /** A call of its own, whose failure is the caller's business alone. */
  protected direct<Result>(method: Method, url: string, options?: RequestOptions): Promise<Result> {
    return firstValueFrom(this.apiHelper.directRequest<Result>({ method, url, ...options }));
  }
}

/** The answer itself, unless something on the way has made nothing of it, or left out what counts. */
export function requireBody<Answer>(
  answer: Answer | null | undefined,
  ...fields: (keyof Answer)[]
): Answer {
  if (!answer || fields.some((field) => answer[field] == null || answer[field] === '')) {
    throw new Error('The server did not answer.');
  }
  return answer;
}

/** The id of a record, or the id itself. */
export function idOf<Id extends number | string>(record: { id: Id } | Id): Id {
  return typeof record === 'object' ? record.id : record;
}

/** A record for each entry of an answer. */
export function recordsOf<Data, Model>(
  type: new (data: Data) => Model,
  entries: Data[] | null,
): Model[] {
  return requireList(entries).map((entry) => new type(entry));
}

/** The platform sends null for an empty list, too. A list that is missing says nothing. */
export function requireList<Entry>(entries: Entry[] | null | undefined): Entry[] {
  if (entries === undefined) throw new Error('The server did not answer.');
  return entries ?? [];
}
