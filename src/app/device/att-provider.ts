import { Injectable } from '@angular/core';
import { LoggerService } from '../../core/logger/logger.service';

/** Asks for the permission to track users, which Apple requires. */
@Injectable({ providedIn: 'root' })
export class AttProvider {
  private readonly logger = new LoggerService('AttProvider');

  /** Call this once, when the app starts on iOS. */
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
