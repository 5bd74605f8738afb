import { inject, Injectable } from '@angular/core';
import { ApiClient } from '../../api/api-client';
import { NativeDevice } from '../../core/device/native-device';
import { LoggerService } from '../../core/logger/logger.service';
import { mobileAppSettings } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { dayjs } from '../../core/time/dayjs';
import { MobileAppSettings } from '../../core/user/mobile-app-settings';
import { DeviceService } from '../../shared/device/device.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';

export type FeedbackResponseType = 'good' | 'bad' | 'do_not_ask_again';

const logger = new LoggerService('ReviewService');

const loadQuestion = () =>
  import('./app-review-modal.component').then((file) => file.AppReviewModalComponent);

/** Asks app users for a review. After a good one, waits three months. */
@Injectable({ providedIn: 'root' })
export class ReviewService extends ApiClient {
  private readonly store = inject(StoreHandle);
  private readonly device = inject(DeviceService);
  private readonly overlays = inject(OverlayService);
  private readonly isInstalled = inject(UtilitiesService).isMobileAppPlatform();
  private readonly isAndroid = inject(NativeDevice).platformName === 'android';

  async initReviewProcess(): Promise<void> {
    if (!this.isDue) return;
    const outcome = await this.overlays.show(
      loadQuestion(),
      {},
      { backdropDismiss: false, afterOthers: true },
    );
    if (outcome === 'good') await this.requestStoreReview();
    if (outcome === 'bad') await this.hearMore();
    if (outcome === 'do_not_ask_again') this.remember({ saidDoNotAskAboutReview: true });
  }

  /** The settings exist once the guest has finished onboarding. */
  private get isDue(): boolean {
    const { settings } = this;
    if (!this.isInstalled || !settings || settings.saidDoNotAskAboutReview) return false;
    return (
      dayjs(settings.lastAppReview ?? 0)
        .add(3, 'month')
        .valueOf() <= clock.now()
    );
  }

  private async requestStoreReview(): Promise<void> {
    this.remember({ lastAppReview: dayjs().toISOString() });
    const isWilling =
      !this.isAndroid ||
      (await this.overlays.confirm({
        title: 'App_review.good.title',
        description: 'App_review.good.description',
        okButtonText: 'Common.Labels.Yes',
        cancelButtonText: 'Common.Labels.not_now',
      }));
    if (!isWilling) return;
    const wasPromptShown = await this.letSystemAsk().catch((failure) => {
      logger.warn('the system does not ask: ', failure);
      return false;
    });
    if (!wasPromptShown) this.device.openStorePage();
  }

  /**
   * Google only sometimes shows its prompt and doesn't report it, so check if the app was paused.
   */
  private async letSystemAsk(): Promise<boolean> {
    const [{ InAppReview }, { App }] = await Promise.all([
      import('@capacitor-community/in-app-review'),
      import('@capacitor/app'),
    ]);
    let wasPromptShown = !this.isAndroid;
    const pause = await App.addListener('pause', () => (wasPromptShown = true));
    await InAppReview.requestReview().finally(() => pause.remove());
    return wasPromptShown;
  }

  private async hearMore(): Promise<void> {
    const { apiClientId, marketingSiteBaseUrl } = this.environment;
    const report = { params: { clientid: apiClientId }, body: { outcome: 'bad' } };
    const reported = this.direct('post', this.platform`/reviews/notify`, report).catch((failure) =>
      logger.warn('not reported: ', failure),
    );
    const isWilling = await this.overlays.confirm({
      title: 'App_review.bad.title',
      description: 'App_review.bad.description',
      okButtonText: 'App_review.bad.buttonLabel',
      cancelButtonText: 'Common.Labels.not_now',
    });
    if (isWilling) this.device.launchBrowser(`${marketingSiteBaseUrl}/contact/`, true);
    await reported;
  }

  private remember(answer: Partial<MobileAppSettings>): void {
    this.store.dispatch(mobileAppSettings(new MobileAppSettings({ ...this.settings, ...answer })));
  }

  private get settings(): MobileAppSettings | undefined {
    return this.store.getValue().appState.mobileAppSettings;
  }
}
