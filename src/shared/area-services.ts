import { InjectionToken } from '@angular/core';
import type { Restaurant } from '../core/restaurant/restaurant';

/** What services in here open of the areas, which they don't know: the root hands it to them. */
export interface AreaServices {
  signIn(): Promise<SignInWindows>;
  azureGuard(): Promise<{ logout(): Promise<void> }>;
  groupOrdering(): Promise<{
    setLocked(isLocked: boolean): Promise<void>;
    resume(): Promise<void>;
  }>;
  timeSelection(): Promise<TimeSelection>;
}

export const AREA_SERVICES = new InjectionToken<AreaServices>('AREA_WINDOWS');

/** Each answers whether somebody is signed in then. */
export interface SignInWindows {
  open(): Promise<boolean>;
  openFor(phone: string, details: KnownDetails, isWanted: () => boolean): Promise<boolean>;
  offerFor(phone: string, details: KnownDetails, isWanted: () => boolean): Promise<boolean>;
}

/** What a page knows already of a guest who signs up over it. */
export interface KnownDetails {
  firstName?: string;
  lastName?: string;
  email?: string;
  /** "(555) 234-5678" */
  phone?: string;
  location?: Restaurant;
}

interface TimeSelection {
  /** Answers whether the guest has saved a time. */
  showTimeModeSelection(settings: {
    hideHandOffSelection?: boolean;
    showChangeLink?: boolean;
  }): Promise<boolean>;
}
