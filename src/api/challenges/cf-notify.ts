import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, startWith } from 'rxjs';
import { LoggerService } from '../../core/logger/logger.service';
import { withoutSegment } from '../address';
import { ApiClient } from '../api-client';

const logger = new LoggerService('CfNotify');

/** Lets the platform's protection see the visits to our pages, which make no requests of their own. */
@Injectable({ providedIn: 'root' })
export class CfNotify extends ApiClient {
  private readonly router = inject(Router);

  /** For the start of the app, once. */
  start(): void {
    const arrivals = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    // The first page may have opened before this code was there.
    const visits = this.router.navigated ? arrivals.pipe(startWith(undefined)) : arrivals;
    visits.subscribe(() => void this.tell());
  }

  private async tell(): Promise<void> {
    const [page = ''] = this.router.url.split(/[?#]/);
    const url = withoutSegment(this.environment.apiBaseUrl + page, 'api');
    await this.direct('head', url).catch((failure) => logger.error('error notifying cf ', failure));
  }
}
