import { HttpErrorResponse, HttpHeaders, HttpRequest, HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { CapacitorHttp } from '@capacitor/core';
import { fullUrl } from '../url';
import { readClearance } from './clearance';

/**
 * Sends requests with the phone's own HTTP, which has no cross-origin rules and its own cookies.
 */
@Injectable({ providedIn: 'root' })
export class NativeHttp {
  /** Returns the same responses and errors as Angular's own HTTP backend. */
  async send(request: HttpRequest<unknown>): Promise<HttpResponse<unknown>> {
    const { method } = request;
    const url = fullUrl(request.urlWithParams).href;
    const nativeResponse = await CapacitorHttp.request({
      url,
      method,
      headers: headersOf(request),
      // Android needs a body if the method allows one, and iOS fails if there is one for GET or
      // HEAD.
      ...(!/^(GET|HEAD)$/.test(method) && { data: request.body ?? {} }),
    }).catch((error: unknown) => {
      throw new HttpErrorResponse({ status: 0, url, error });
    });

    const { status, data } = nativeResponse;
    const body = parse(data);
    const response = {
      status,
      headers: new HttpHeaders(nativeResponse.headers),
      url: nativeResponse.url,
    };
    // A proxy may send an HTML page with a success status.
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
  // The phone doesn't send a body without a content type.
  const type = request.detectContentTypeHeader();
  if (type && !headers.has('Content-Type')) own['Content-Type'] = type;

  return { ...own, ...readClearance() };
}

/** Parses JSON, which phones only do if the response has the right content type. */
function parse(data: unknown): unknown {
  if (typeof data !== 'string') return data;
  if (!data) return null;
  try {
    return JSON.parse(data);
  } catch {
    return data;
  }
}
