import { HttpErrorResponse, HttpHeaders, HttpRequest, HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { CapacitorHttp } from '@capacitor/core';
import { located } from '../address';
import { readClearance } from './clearance';

/** Sends requests with the phone's own HTTP, which knows no foreign origins and keeps its own cookies. */
@Injectable({ providedIn: 'root' })
export class NativeHttp {
  /** Answers and fails as the framework's own sender does. */
  async send(request: HttpRequest<unknown>): Promise<HttpResponse<unknown>> {
    const { method } = request;
    const url = located(request.urlWithParams).href;
    const answer = await CapacitorHttp.request({
      url,
      method,
      headers: headersOf(request),
      // Android wants a body where there can be one, and iOS none where there can't.
      ...(!/^(GET|HEAD)$/.test(method) && { data: request.body ?? {} }),
    }).catch((error: unknown) => {
      throw new HttpErrorResponse({ status: 0, url, error });
    });

    const { status, data } = answer;
    const body = parse(data);
    const response = { status, headers: new HttpHeaders(answer.headers), url: answer.url };
    // Whatever stands between us and the server may answer with a page, and call that a success.
    const isPage = typeof body === 'string' && /^\s*</.test(body);
    if (status < 200 || status >= 300 || isPage) {
      throw new HttpErrorResponse({ ...response, error: body });
    }
    return new HttpResponse({ ...response, body });
  }
}

function headersOf(request: HttpRequest<unknown>): Record<string, string> {
  const { headers } = request;
  const own = Object.fromEntries(headers.keys().map((name) => [name, headers.get(name) ?? '']));
  // A body without a type does not leave the phone.
  const type = request.detectContentTypeHeader();
  if (type && !headers.has('Content-Type')) own['Content-Type'] = type;

  return { ...own, ...readClearance() };
}

/** Phones read JSON themselves only where it is announced as such. */
function parse(data: unknown): unknown {
  if (typeof data !== 'string') return data;
  if (!data) return null;
  try {
    return JSON.parse(data);
  } catch {
    return data;
  }
}
