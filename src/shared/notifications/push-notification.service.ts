/*
 * Connects the phone's push messages to the app and its push providers. Starting registers
 * listeners that save the token in the store and pass tokens, messages and taps on to each
 * provider. The permission methods can be called separately from that; in a browser they report
 * "denied" without loading the plug-in.
 */
import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Platform } from '@ionic/angular/platform';
import { NativeDevice } from '../../core/device/native-device';
import { PermissionState } from '../../core/device/permission-state';
import { LoggerService } from '../../core/logger/logger.service';
import { CuvelPushProviders } from '../../core/push/push-provider';
import { pushTokens } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { PushTokens } from '../../core/user/push-tokens';
import { DeviceService } from '../device/device.service';

/**
 * Loads the plug-in on first use. Browsers never get here, because the public methods stop before
 * it when the app isn't native.
 */
const plugin = () => import('@capacitor/push-notifications');

/** Receives push messages, which only the phone app supports. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService {
  private readonly isNative = inject(NativeDevice).isNative;
  private readonly platform = inject(Platform);
  private readonly device = inject(DeviceService);
  private readonly store = inject(StoreHandle);
  private readonly providers = inject(CuvelPushProviders);
  private readonly destroyRef = inject(DestroyRef);
  private readonly logger = new LoggerService('PushNotificationService');

  /** Registers the phone for push messages. Call this once, when the app starts. */
  async start(): Promise<void> {
    if (!this.isNative) return;
    // Subscribes before the registration, so that returning to the app clears the notifications
    // even if registering fails. The DestroyRef is passed because start() may run outside an
    // injection context.
    this.platform.resume
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => void this.clearNotifications());
    try {
      const { PushNotifications } = await plugin();
      // Providers are initialized before the listeners exist, so no event reaches one that isn't
      // ready.
      this.providers.forEach((provider) => provider.initProvider());
      // All listeners come before register(), whose result arrives as an event and could otherwise
      // be missed.
      await PushNotifications.addListener('registration', (token) => {
        this.saveToken(token.value);
        this.providers.forEach((provider) => provider.onPushTokenReceived(token));
      });
      // A failed registration is reported through this event, so the catch below wouldn't see it.
      await PushNotifications.addListener('registrationError', ({ error }) =>
        this.logger.error('no push messages: ', error),
      );
      await PushNotifications.addListener('pushNotificationReceived', (notification) =>
        this.providers.forEach((provider) => provider.onPushNotificationReceived(notification)),
      );
      await PushNotifications.addListener('pushNotificationActionPerformed', (action) =>
        this.providers.forEach((provider) => provider.pushNotificationActionPerformed(action)),
      );
      await PushNotifications.register();
      // Covers messages delivered before this start; the subscription above covers later returns.
      await this.clearNotifications();
    } catch (failure) {
      // Only logged, so start() still resolves and the app goes on without push messages.
      this.logger.error('error - ', failure);
    }
  }

  async getPushPermissionStatus(): Promise<PermissionState> {
    if (!this.isNative) return 'denied';
    const { PushNotifications } = await plugin();
    return (await PushNotifications.checkPermissions()).receive;
  }

  /**
   * Asks for the permission if the guest hasn't decided yet. If they denied it, offers the
   * settings.
   */
  async requestPushPermissions(offerSettings = false): Promise<PermissionState> {
    const permission = await this.getPushPermissionStatus();
    if (permission === 'granted') return permission;
    // Neither granted nor denied means that the system can still show its own question.
    if (permission !== 'denied') {
      const { PushNotifications } = await plugin();
      return (await PushNotifications.requestPermissions()).receive;
    }
    const wasThere = offerSettings && (await this.device.askToGoToSettings('notification'));
    // The guest may have changed the setting while there, so read it again.
    return wasThere ? this.getPushPermissionStatus() : permission;
  }

  /** Saves the token. The next sign-in or profile update sends it to the platform. */
  private saveToken(token: string): void {
    // On Android, a token "abc" is saved as both gcmToken and fcmToken; on iOS, only as apnToken.
    const tokens = this.platform.is('ios')
      ? { apnToken: token, gcmTokenReadability: false }
      : { gcmToken: token, fcmToken: token, gcmTokenReadability: true };
    this.store.dispatch(pushTokens(new PushTokens(tokens)));
  }

  /** Removes delivered notifications when the guest opens the app. */
  private async clearNotifications(): Promise<void> {
    const { PushNotifications } = await plugin();
    // The resume subscription doesn't wait for this, so nothing there would catch a rejection.
    await PushNotifications.removeAllDeliveredNotifications().catch(() => undefined);
  }
}
