import { HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';

/** The record that was built for each answer; it lives as long as the answer itself. */
@Injectable({ providedIn: 'root' })
export class ResponseCache {
  private readonly records = new WeakMap<HttpResponse<unknown>, unknown>();

  set(response: HttpResponse<unknown>, record: unknown): void {
    this.records.set(response, record);
  }

  /** The record, or the body of an answer for which none was built. */
  get(response: HttpResponse<unknown>): unknown {
    return this.records.has(response) ? this.records.get(response) : response.body;
  }
}
