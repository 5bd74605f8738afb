/*
 * Decides which combinations of transport and event format are in use and offers them as a list of
 * providers. The brand's provider is always in it, with Firebase in the mobile app and the Tag
 * Manager elsewhere. The environment can add one more for each transport, so two providers may
 * share a transport. Builders are passed as functions, which run when a provider is initialized.
 */
import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { SignalsService } from '../../core/signals/signals.service';
import { customGA4v2EventBuilder } from './custom-ga4v2-event-builder';
import { CuvelFirebaseAnalyticsService } from './cuvel-firebase-analytics.service';
import { CuvelGtmService } from './cuvel-gtm.service';
import { AppPlatform, ga3EventBuilder } from './ga3-event-builder';
import { ga4EventBuilder } from './ga4-event-builder';
import { ga4v2EventBuilder } from './ga4v2-event-builder';
import { GoogleAnalyticsProvider } from './google-analytics.provider';

/**
 * Creates the Google Analytics providers: the brand's own, and those enabled in the configuration.
 */
@Injectable({ providedIn: 'root' })
export class GoogleProviders {
  private readonly environment = inject(ENVIRONMENT);
  private readonly device = inject(NativeDevice);
  private readonly signals = inject(SignalsService);
  private readonly tagManager = inject(CuvelGtmService);
  private readonly firebase = inject(CuvelFirebaseAnalyticsService);

  /**
   * Has to stay below the injected fields: initializers run from top to bottom, and the methods
   * called here read those fields.
   */
  readonly list = [...this.createConfiguredProviders(), this.createBrandProvider()];

  private createBrandProvider(): GoogleAnalyticsProvider {
    const transport = this.environment.isMobileApp ? this.firebase : this.tagManager;
    return new GoogleAnalyticsProvider(transport, () => customGA4v2EventBuilder(this.signals));
  }

  private createConfiguredProviders(): GoogleAnalyticsProvider[] {
    const { enableGTMTracking, enableFirebaseAnalytics } = this.environment;
    // `gtmGAVersion` falls back to `gaEventBuilder` only if it is undefined. Versions containing
    // "4v2" select the same builder for both transports; otherwise the Tag Manager gets the GA3
    // format and Firebase the GA4 one.
    const { gaEventBuilder, gtmGAVersion = gaEventBuilder } = this.environment;
    const isFull = (version: string) => version.includes('4v2');
    return [
      enableGTMTracking &&
        new GoogleAnalyticsProvider(this.tagManager, async () =>
          isFull(gtmGAVersion) ? ga4v2EventBuilder : ga3EventBuilder(await this.loadPlatform()),
        ),
      enableFirebaseAnalytics &&
        new GoogleAnalyticsProvider(this.firebase, () =>
          isFull(gaEventBuilder) ? ga4v2EventBuilder : ga4EventBuilder,
        ),
    ].filter((provider) => provider !== false);
  }

  private async loadPlatform(): Promise<AppPlatform> {
    const name = `${this.device.platformName} app`;
    // On the web the name is enough, so the Capacitor plugin is loaded on native devices only.
    if (!this.device.isNative) return { name };
    const { Device } = await import('@capacitor/device');
    const [{ osVersion }, { version }] = await Promise.all([
      Device.getInfo(),
      this.device.getAppInfo(),
    ]);
    return { name, osVersion, appVersion: version };
  }
}
