import { Injectable, signal } from '@angular/core';
import type { Basket } from '../basket/basket';

/** The offer that is applied to the basket. */
export interface AppliedOffer {
  offer_id: string;
  /** The code that is also the basket's coupon code. */
  credential_identifier: string;
  offer_short_name: string;
  offer_campaign_name?: string;
  campaign_xid?: string;
}

/** Values that screens share until the app is closed or reloaded. */
@Injectable({ providedIn: 'root' })
export class SignalsService {
  private readonly offer = signal<AppliedOffer | undefined>(undefined);
  private readonly authStart = signal<string | null>(null);
  private readonly productIdFromCart = signal<number | null>(null);
  private readonly logouts = signal(false);

  /** The page where the current sign-in or sign-up started. */
  readonly authStartedAt = this.authStart.asReadonly();
  /** The last product that was added from the bag's recommendations. */
  readonly productIdAddedFromCart = this.productIdFromCart.asReadonly();
  /** Whether logging out may call the platform. Only true after the guest asked to log out. */
  readonly allowLogouts = this.logouts.asReadonly();

  /**
   * Returns the offer whose code the basket has. After a restart, it's undefined until the offers
   * are loaded.
   */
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
