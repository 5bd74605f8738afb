/** A screen that the phone app shows on its first start. */
export interface OnboardingScreen {
  position?: number;
  startsAt?: string;
  endsAt?: string;
  imageUrl?: string;
  imageAlt?: string;
  text?: string;
  description?: string;
  textColor?: string;
}
