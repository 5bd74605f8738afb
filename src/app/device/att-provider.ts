import { Injectable } from '@angular/core';
import { LoggerService } from '../../core/logger/logger.service';

/** Apple's question whether apps may follow their users. */
@Injectable({ providedIn: 'root' })
export class AttProvider {
  private readonly logger = new LoggerService('AttProvider');

  /** For the root, once, on iOS. */
  async requestTrackingPermission(): Promise<void> {
    try {
      const { AdvertisingId } = await import('@capacitor-community/advertising-id');
      const { value } = await AdvertisingId.requestTracking();
      if (value !== 'Authorized') this.logger.log('Ads tracking not allowed by user.');
    } catch (failure) {
      this.logger.error('error - ', failure);
    }
  }
}
