import {
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable, of } from 'rxjs';
import { SignalsService } from '../../core/signals/signals.service';

/** Blocks logout requests to the platform until the guest has asked to log out. */
@Injectable()
export class AppRequestInterceptor implements HttpInterceptor {
  private readonly signalsService = inject(SignalsService);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const isBlocked = request.url.endsWith('/logout') && !this.signalsService.allowLogouts();
    return isBlocked ? of(blockedResponse()) : next.handle(request);
  }
}

/** Returns a response instead of an error, so that the sign-out on this device continues. */
function blockedResponse(): HttpResponse<unknown> {
  console.trace('Blocking calls to Logout api endpoint!');
  return new HttpResponse({
    status: 405,
    body: { message: 'Logout api request blocked by Olo interceptor' },
  });
}
