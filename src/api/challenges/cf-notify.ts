import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, startWith } from 'rxjs';
import { LoggerService } from '../../core/logger/logger.service';
import { withoutSegment } from '../url';
import { ApiClient } from '../api-client';

const logger = new LoggerService('CfNotify');

/**
 * Reports page visits to the platform's bot protection, because opening a page of the app sends no
 * request to it.
 */
@Injectable({ providedIn: 'root' })
export class CfNotify extends ApiClient {
  private readonly router = inject(Router);

  /** Call this once, when the app starts. */
  start(): void {
    const arrivals = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    // The first page may have opened before this code was loaded.
    const visits = this.router.navigated ? arrivals.pipe(startWith(undefined)) : arrivals;
    visits.subscribe(() => void this.reportPage());
  }

  private async reportPage(): Promise<void> {
    const [page = ''] = this.router.url.split(/[?#]/);
    const url = withoutSegment(this.environment.apiBaseUrl + page, 'api');
    await this.direct('head', url).catch((failure) => logger.error('error notifying cf ', failure));
  }
}
