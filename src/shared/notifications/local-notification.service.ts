import { inject, Injectable } from '@angular/core';
import { AlertActions } from '../../api/store-actions/alert-actions';
import { NativeDevice } from '../../core/device/native-device';
import { LoggerService } from '../../core/logger/logger.service';
import { DeviceService } from '../device/device.service';

interface CustomNotification {
  header: string;
  message: string;
  /** The alert's button shows the title of the first action. */
  actions?: { title: string }[];
  /** Identifies the notification that the guest opened. */
  actionTypeId?: string;
}

/** Notifies the guest through the phone, or with an alert while the app is open. */
@Injectable({ providedIn: 'root' })
export class LocalNotificationService {
  private readonly phone = inject(NativeDevice);
  private readonly device = inject(DeviceService);
  private readonly alertActions = inject(AlertActions);
  private readonly logger = new LoggerService('LocalNotificationService');

  async requestLocalNotificationPermissions(): Promise<boolean> {
    if (!this.phone.isNative) return false;
    const { LocalNotifications } = await import('@capacitor/local-notifications');
    const isGranted = ({ display }: { display: string }) => display === 'granted';
    return (
      isGranted(await LocalNotifications.checkPermissions()) ||
      isGranted(await LocalNotifications.requestPermissions())
    );
  }

  /**
   * Sends a notification. `followUp` appears in the app: instead of the notification if the app is
   * open, otherwise after it. Returns the guest's answer, or null without a question.
   */
  async sendCustomNotification(
    notification: CustomNotification,
    followUp?: CustomNotification,
  ): Promise<boolean | null> {
    const isAllowed = await this.requestLocalNotificationPermissions();
    if (!isAllowed || (await this.isAppOpen())) return this.alertInApp(notification, followUp);

    await this.schedule(notification);
    if (!followUp) return null;
    await this.device.waitForResume();
    return this.sendCustomNotification(followUp);
  }

  /**
   * Notifies the guest unless the app is open. Use this for news that the app's pages show, too.
   */
  async notifyInBackground(notification: CustomNotification): Promise<void> {
    const isAllowed = await this.requestLocalNotificationPermissions();
    if (isAllowed && !(await this.isAppOpen())) await this.schedule(notification);
  }

  private async isAppOpen(): Promise<boolean> {
    const { App } = await import('@capacitor/app');
    return (await App.getState()).isActive;
  }

  private async schedule({ header, message, actionTypeId }: CustomNotification): Promise<void> {
    const { LocalNotifications } = await import('@capacitor/local-notifications');
    const notification = {
      // The same ID for all, so that each notification replaces the last.
      id: 1,
      title: header,
      body: message,
      sound: this.phone.platformName === 'android' ? 'file://sound.mp3' : 'file://beep.caf',
      smallIcon: 'ic_notification',
      largeIcon: 'ic_notification',
      schedule: { allowWhileIdle: true },
      // Otherwise, Android first asks the guest to allow exact alarms, and it can't ask in the
      // background.
      isExactNotification: false,
      actionTypeId,
    };
    await LocalNotifications.schedule({ notifications: [notification] }).catch((failure) =>
      this.logger.error('failed to send local notification: ', failure),
    );
  }

  private alertInApp(
    notification: CustomNotification,
    followUp?: CustomNotification,
  ): Promise<boolean> {
    const { header, message } = followUp ?? notification;
    const [action] = followUp?.actions ?? notification.actions ?? [];
    return new Promise((resolve) =>
      this.alertActions.openAlertModalWith({
        title: header,
        description: message,
        button: action?.title ?? 'Common.Labels.Ok',
        callback: resolve,
      }),
    );
  }
}
