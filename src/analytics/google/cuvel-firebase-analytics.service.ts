import { inject, Injectable } from '@angular/core';
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import type { User } from '../../core/user/user';
import { cleanAnalyticsPayload } from './clean-analytics-payload';
import type { GoogleTransport } from './google-analytics.provider';
import type { GoogleEvent } from './google-event';

/** Sends events to Firebase Analytics, in the phone app or in browsers with a Firebase project. */
@Injectable({ providedIn: 'root' })
export class CuvelFirebaseAnalyticsService implements GoogleTransport {
  private readonly environment = inject(ENVIRONMENT);
  private readonly logger = new LoggerService('CuvelFirebaseAnalyticsService');
  private plugin?: FirebaseAnalyticsPlugin;
  private userId?: string | null;

  async initProvider(): Promise<boolean> {
    const { isMobileApp, firebaseInitOptions } = this.environment;
    if (isMobileApp) {
      // Importing the plug-in itself would also load the web version of Firebase.
      const { registerPlugin } = await import('@capacitor/core');
      this.plugin = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics');
    } else if (firebaseInitOptions) {
      const [{ initializeApp }, { FirebaseAnalytics }] = await Promise.all([
        import('firebase/app'),
        import('@capacitor-firebase/analytics'),
      ]);
      initializeApp(firebaseInitOptions);
      this.plugin = FirebaseAnalytics;
    } else {
      return false;
    }
    await this.plugin.setEnabled({ enabled: true });
    return true;
  }

  logEvent({ name = '', params, ecommerce }: GoogleEvent, user: User | undefined): void {
    this.setUser(user?.userguid ?? null);
    const all = cleanAnalyticsPayload({ ...params, ...ecommerce }) as Record<string, unknown>;
    this.logger.debug('Event', name, JSON.stringify(all));
    this.plugin?.logEvent({ name, params: all }).catch((failure) => {
      const reason = this.environment.envName.includes('prod') ? [] : [failure];
      this.logger.error('Error logging event', name, ...reason);
    });
  }

  private setUser(userId: string | null): void {
    if (userId === this.userId) return;
    this.userId = userId;
    this.plugin?.setUserId({ userId }).catch(() => undefined);
  }
}
