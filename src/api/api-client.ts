import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ENVIRONMENT } from '../core/config/environment';
import { urlBuilder } from './url';
import { ApiHelper, CuvelRequestOptions } from './api-helper';

type Method = CuvelRequestOptions['method'];
type RequestOptions = Omit<CuvelRequestOptions, 'method' | 'url'>;

/** Base class of the API clients: knows the platform's URL and sends requests. */
export abstract class ApiClient {
  protected readonly apiHelper = inject(ApiHelper);
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly platform = urlBuilder(this.environment.apiBaseUrl);

  /** Sends a request and logs errors. Identical reads share one request. */
  protected request<Result>(
    method: Method,
    url: string,
    options?: RequestOptions,
  ): Promise<Result> {
    return firstValueFrom(this.apiHelper.cuvelRequest<Result>({ method, url, ...options }));
  }

  /** Sends a request that is never shared and whose errors aren't logged. */
  protected direct<Result>(method: Method, url: string, options?: RequestOptions): Promise<Result> {
    return firstValueFrom(this.apiHelper.directRequest<Result>({ method, url, ...options }));
  }
}

/**
 * Returns the response body. Fails if it's empty or lacks one of the fields, because a proxy may
 * have changed it.
 */
export function requireBody<Result>(
  response: Result | null | undefined,
  ...fields: (keyof Result)[]
): Result {
  if (!response || fields.some((field) => response[field] == null || response[field] === '')) {
    throw new Error('The response is empty or incomplete.');
  }
  return response;
}

/** Returns the id of a record, or the id itself. */
export function idOf<Id extends number | string>(record: { id: Id } | Id): Id {
  return typeof record === 'object' ? record.id : record;
}

/** Creates a record from each entry of a response. */
export function recordsOf<Data, Model>(
  type: new (data: Data) => Model,
  entries: Data[] | null,
): Model[] {
  return requireList(entries).map((entry) => new type(entry));
}

/** Returns a list of a response. Null means an empty list, but a missing list is an error. */
export function requireList<Entry>(entries: Entry[] | null | undefined): Entry[] {
  if (entries === undefined) throw new Error('The response is empty or incomplete.');
  return entries ?? [];
}
