import { inject, Injectable } from '@angular/core';
import { concatMap, skip } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { LoggerService } from '../../core/logger/logger.service';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import type { User } from '../../core/user/user';
import { BRAZE } from '../device/braze-plugin';
import { PushNotificationService } from './push-notification.service';

const logger = new LoggerService('BrazeService');

/** Tells Braze, which sends the brand's messages, which user this phone belongs to. */
@Injectable({ providedIn: 'root' })
export class BrazeService {
  private readonly plugin = inject(BRAZE).plugin;
  private readonly phone = inject(NativeDevice);
  private readonly environment = inject(ENVIRONMENT);
  private readonly notifications = inject(PushNotificationService);
  private readonly users = inject(AppStateSelectors).authentication;

  private isBrazeInitiated = false;

  /** Call this once, when the app starts. */
  async start(): Promise<void> {
    // Skips the saved user, whom Braze remembers from the last start.
    this.users
      .pipe(
        skip(1),
        concatMap((user) => this.changeUser(user)),
      )
      .subscribe();
    await this.init();
  }

  /** Tells Braze whether the guest allows push messages on this phone. */
  async setPushStatus(): Promise<void> {
    await this.init();
    if (!this.isBrazeInitiated) return;
    const permission = await this.notifications.getPushPermissionStatus();
    const pushStatus = permission === 'granted' ? 'opted_in' : 'unsubscribed';
    await this.plugin.setUserProfile({ pushStatus });
  }

  /** Starts the plug-in once. If that fails, the next call tries again. */
  private async init(): Promise<void> {
    const { ios, android } = this.environment.braze;
    const account = this.phone.platformName === 'ios' ? ios : android;
    if (this.isBrazeInitiated || !this.phone.isNative || !account.apiKey) return;
    await this.plugin.initialize(account);
    this.isBrazeInitiated = true;
  }

  private async changeUser(user: User | null | undefined): Promise<void> {
    const userId = user?.idpProfile?.userId || user?.userguid || user?.providerUserId;
    try {
      await this.init();
      if (!userId || !this.isBrazeInitiated) return;
      await this.plugin.changeUser({ userId });
      await this.setPushStatus();
    } catch (failure) {
      logger.error('Braze does not know of the new user: ', failure);
    }
  }
}
