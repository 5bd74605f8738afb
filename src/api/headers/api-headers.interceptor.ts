import { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { from, Observable, switchMap } from 'rxjs';
import { readStored, writeStored } from '../../core/browser-storage';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { clock } from '../../core/time/clock';
import { isForHostOf } from '../url';

/** Adds headers with the client, device, session and version to platform requests. */
@Injectable()
export class ApiHeadersInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly device = inject(NativeDevice);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (!isForHostOf(this.environment.apiBaseUrl, request)) return next.handle(request);
    return from(this.headers()).pipe(
      switchMap((setHeaders) => next.handle(request.clone({ setHeaders }))),
    );
  }

  private async headers(): Promise<Record<string, string>> {
    const version = await this.getAppVersion();
    return {
      clientid: this.environment.apiClientId,
      'Content-Type': 'application/json',
      'x-cvapi-trace-id': await this.getTraceId(),
      'x-cvapi-session-id': this.getSessionId(),
      ...(version && { 'x-app-version': version }),
    };
  }

  /** Returns an id that stays the same on this device or in this browser. */
  async getTraceId(): Promise<string> {
    let id = readStored('localStorage', 'cv_trace_id');
    if (!id) {
      id = this.environment.isMobileApp ? await this.getDeviceId() : this.randomId('cv_trace_id');
      writeStored('localStorage', 'cv_trace_id', id);
    }
    writeStored('sessionStorage', 'cv_trace_id', id);
    return id;
  }

  getSessionId(): string {
    let id = readStored('sessionStorage', 'cv_session_id');
    if (!id) {
      id = this.randomId('cv_session_id');
      writeStored('sessionStorage', 'cv_session_id', id);
    }
    return id;
  }

  async getDeviceId(): Promise<string> {
    try {
      return splitToGuidFormat(btoa(await this.device.getId()).replaceAll('=', ''));
    } catch {
      return this.randomId('device');
    }
  }

  async getAppVersion(): Promise<string | undefined> {
    if (!this.environment.isMobileApp) return undefined;
    // The version only appears in the server's log, so requests also work without it.
    return this.device.getAppInfo().then(
      ({ version }) => version,
      () => undefined,
    );
  }

  randomId(seed: string): string {
    // Browsers only offer this on secure pages.
    if (crypto.randomUUID) return crypto.randomUUID();
    const now = String(clock.now());
    const parts = [
      `${[...now].reverse()}_${seed}_${this.environment.apiBaseUrl}`,
      `${now}_${navigator.userAgent}`,
      `${now}_${navigator.language}`,
    ];
    const mixed = parts.map((part) => btoa(part).slice(0, 16)).join('');
    return splitToGuidFormat(btoa(mixed.toLowerCase().replaceAll('=', '')));
  }
}

/** Splits a text into groups of 8, 4, 4, 4, 4 and 8 characters, and drops the rest. */
function splitToGuidFormat(text: string): string {
  let start = 0;
  return [8, 4, 4, 4, 4, 8]
    .map((length) => text.slice(start, (start += length)))
    .filter(Boolean)
    .join('-');
}
