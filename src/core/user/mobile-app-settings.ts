/*
 * Keeps one device's prompts, choices and progress, with defaults for a guest who hasn't answered
 * or finished anything yet.
 */
import { BaseModel } from '../record/base-model';

/** What a guest has seen or chosen on this device. */
export class MobileAppSettings extends BaseModel {
  hasBeenPromptedEnablePush = false;
  enablePushNotifications = false;
  enableLocationServices = false;
  hasBeenPromtedEnableLocation = false;
  onboardingComplete = false;
  saidNotToRemindAboutAppTracking = false;
  saidDoNotAskAboutReview = false;
  lastAppReview: string | null = null;

  declare punchhDeviceId?: string;
  declare punchhUserAgent?: string;

  constructor(data?: Partial<MobileAppSettings>) {
    super();
    // Runs after the field initializers, so stored values replace the defaults.
    this.initialize(data);
  }
}
