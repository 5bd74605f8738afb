import { DOCUMENT, inject, Injectable } from '@angular/core';
import { TemplateService } from '../../api/scripts/template.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import type { User } from '../../core/user/user';
import { cleanAnalyticsPayload } from './clean-analytics-payload';
import type { GoogleTransport } from './google-analytics.provider';
import type { GoogleEvent, Parameters } from './google-event';

/** Sends events to Google Tag Manager, which reads the page's `dataLayer`. */
@Injectable({ providedIn: 'root' })
export class CuvelGtmService implements GoogleTransport {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly scripts = inject(TemplateService);
  private readonly logger = new LoggerService('CuvelGtmService');
  private readonly window = inject(DOCUMENT).defaultView as Window & { dataLayer?: unknown[] };
  private ready?: Promise<boolean>;
  private userId?: string | null;

  initProvider(): Promise<boolean> {
    return (this.ready ??= this.load());
  }

  /**
   * Doesn't wait for the scripts, because they read the events that are already in the `dataLayer`.
   */
  private async load(): Promise<boolean> {
    const { tagManagerIds, tagManagerJs } = this.environment;
    // Tags may fire as soon as the script loads, so set the user first.
    if (tagManagerIds.length) this.setUser(this.store.getValue().appState.authentication);
    for (const id of tagManagerIds) {
      this.push({ 'gtm.start': clock.now(), event: 'gtm.js' });
      void this.scripts.loadScript(`${tagManagerJs}?id=${encodeURIComponent(id)}`);
    }
    return tagManagerIds.length > 0;
  }

  logEvent({ name, params, ecommerce }: GoogleEvent, user: User | undefined): void {
    this.setUser(user);
    const changesUser = /login|logout|sign_up/.test(name ?? '');
    const payload = cleanAnalyticsPayload({
      event: name,
      ...params,
      ...(changesUser && { user_id: user?.userguid ?? user?.userId ?? null }),
      ecommerce,
    }) as Parameters;
    this.logger.debug('Event', payload, JSON.stringify(payload));
    // Otherwise, Tag Manager merges this event's ecommerce data with that of the last one.
    const mustForget = this.environment.supportsNullificationOfAnalyticsEcom;
    if (payload['ecommerce'] && mustForget) this.push({ ecommerce: null });
    this.push(payload);
  }

  private setUser(user: User | undefined): void {
    const user_id = user?.userguid ?? null;
    if (user_id === this.userId) return;
    this.userId = user_id;
    this.push({ user_id });
  }

  private push(entry: Parameters): void {
    (this.window.dataLayer ??= []).push(entry);
  }
}
