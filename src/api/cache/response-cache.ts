import { HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';

/** Stores the record of each response, for as long as the response itself is in memory. */
@Injectable({ providedIn: 'root' })
export class ResponseCache {
  private readonly records = new WeakMap<HttpResponse<unknown>, unknown>();

  set(response: HttpResponse<unknown>, record: unknown): void {
    this.records.set(response, record);
  }

  /** Returns the record of a response, or its body if it has no record. */
  get(response: HttpResponse<unknown>): unknown {
    return this.records.has(response) ? this.records.get(response) : response.body;
  }
}
