import { Injectable, signal } from '@angular/core';
import type { Basket } from '../basket/basket';

/** What others need to know of the offer that is applied to the basket. */
export interface AppliedOffer {
  offer_id: string;
  /** The code that the basket has as its coupon. */
  credential_identifier: string;
  offer_short_name: string;
  offer_campaign_name?: string;
  campaign_xid?: string;
}

/** Short-lived facts that one screen notes and another reads; none outlives the run of the app. */
@Injectable({ providedIn: 'root' })
export class SignalsService {
  private readonly offer = signal<AppliedOffer | undefined>(undefined);
  private readonly authStart = signal<string | null>(null);
  private readonly productIdFromCart = signal<number | null>(null);
  private readonly logouts = signal(false);

  /** The place where the present sign-in or sign-up was started. */
  readonly authStartedAt = this.authStart.asReadonly();
  /** The product last chosen from the bag's recommendations. */
  readonly productIdAddedFromCart = this.productIdFromCart.asReadonly();
  /** Whether a logout may reach the platform: only once the guest has asked for it. */
  readonly allowLogouts = this.logouts.asReadonly();

  /** The offer whose code a basket bears; unknown after a restart. */
  appliedOffer(basket: Basket | null | undefined): AppliedOffer | undefined {
    const offer = this.offer();
    return offer?.credential_identifier === basket?.coupon?.couponcode ? offer : undefined;
  }

  setOffer(offer: AppliedOffer): void {
    this.offer.set(offer);
  }

  setAuthStartedAt(place: string | null): void {
    this.authStart.set(place);
  }

  setProductIdAddedFromCart(id: number | null): void {
    this.productIdFromCart.set(id);
  }

  setAllowLogout(allowed: boolean): void {
    this.logouts.set(allowed);
  }
}
