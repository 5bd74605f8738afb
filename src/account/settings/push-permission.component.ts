import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Platform } from '@ionic/angular/platform';
import { DeviceService } from '../../shared/device/device.service';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { BrazeService } from '../../shared/notifications/braze.service';
import { PushNotificationService } from '../../shared/notifications/push-notification.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Shows whether push messages are allowed. Only the phone's settings can change this. */
@Component({
  selector: 'app-push-permission',
  template: `
    <label class="checkbox-wrapper">
      <input
        type="checkbox"
        [checked]="isGranted()"
        (click)="$event.preventDefault(); changePermission()"
      />
      <span class="checkbox-wrapper__check"><svg type="12-checkmark"></svg></span>
      <span>
        <strong>{{ 'Account.push.enable' | translate }}</strong>
        {{ 'Waitlist.allow_notification_permission' | translate }}
      </span>
    </label>
  `,
  styles: `
    strong {
      display: block;
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class PushPermissionComponent {
  private readonly notifications = inject(PushNotificationService);
  private readonly brazeService = inject(BrazeService);
  private readonly device = inject(DeviceService);
  private readonly overlays = inject(OverlayService);

  protected readonly isGranted = signal(false);

  constructor() {
    void this.read();
    // The guest may return from the phone's settings.
    inject(Platform)
      .resume.pipe(takeUntilDestroyed())
      .subscribe(() => void this.read());
  }

  private async read(): Promise<void> {
    this.isGranted.set((await this.notifications.getPushPermissionStatus()) === 'granted');
    await this.brazeService.setPushStatus().catch(() => undefined);
  }

  protected async changePermission(): Promise<void> {
    if (!this.isGranted()) {
      const permission = await this.notifications.requestPushPermissions(true);
      this.isGranted.set(permission === 'granted');
      return;
    }
    const goes = await this.overlays.confirm({
      title: 'Account.push.title',
      description: 'Account.push.description',
      okButtonText: 'Account.push.buttonLabel',
      cancelButtonText: 'Common.Labels.Cancel',
    });
    if (goes) await this.device.openAppSettings('notification');
  }
}
