import { InjectionToken } from '@angular/core';
import type { Restaurant } from '../core/restaurant/restaurant';

/**
 * What shared services need from the areas. They must not import areas, so the root provides it.
 */
export interface AreaServices {
  signIn(): Promise<SignInModals>;
  azureGuard(): Promise<{ logout(): Promise<void> }>;
  groupOrdering(): Promise<{
    setLocked(islocked: boolean): Promise<void>;
    unlockAtOnce(): void;
    resume(): Promise<void>;
  }>;
  timeSelection(): Promise<TimeSelection>;
}

export const AREA_SERVICES = new InjectionToken<AreaServices>('AREA_SERVICES');

/** Each method returns whether somebody is signed in afterward. */
export interface SignInModals {
  open(): Promise<boolean>;
  resume(): Promise<boolean>;
  openForPhone(phone: string, details: KnownDetails, isWanted: () => boolean): Promise<boolean>;
  offerForPhone(phone: string, details: KnownDetails, isWanted: () => boolean): Promise<boolean>;
}

/** What a page already knows about a guest who signs up. */
export interface KnownDetails {
  firstName?: string;
  lastName?: string;
  email?: string;
  /** "(555) 234-5678" */
  phone?: string;
  location?: Restaurant;
}

interface TimeSelection {
  /** Returns whether the guest saved a time. */
  showTimeModeSelection(settings: {
    hideHandOffSelection?: boolean;
    showChangeLink?: boolean;
  }): Promise<boolean>;
}
