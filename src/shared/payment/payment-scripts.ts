import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { TemplateService } from '../../api/scripts/template.service';
import { ENVIRONMENT } from '../../core/config/environment';
import type { BillingScheme } from '../../core/payment/billing-scheme';
import { walletOf } from '../../core/payment/digital-wallet';
import { PaymentType } from '../../core/payment/payment-type';
import { StoreHandle } from '../../core/state/root-state';

/** The provider of the card fields. */
export type CardFieldProvider = 'OLO_CHECKOUT_JS' | 'PCI_PROXY' | 'OLO_PAY';

/** Loads the scripts of the providers that draw card fields and wallets into our pages. */
@Injectable({ providedIn: 'root' })
export class PaymentScripts {
  private readonly environment = inject(ENVIRONMENT);
  private readonly router = inject(Router);
  private readonly store = inject(StoreHandle);
  private readonly templateService = inject(TemplateService);
  private readonly oloOrderingService = inject(OloOrderingService);

  private readonly addresses: Record<CardFieldProvider, string> = {
    OLO_CHECKOUT_JS: this.environment.oloCheckoutJs,
    PCI_PROXY: this.environment.pciProxyJs,
    OLO_PAY: this.environment.oloPayJs,
  };

  /**
   * Loads the scripts while the guest is still in the bag, so that checkout shows the card fields
   * sooner.
   */
  async prepare(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    if (!basket) return;
    try {
      const schemes = await this.oloOrderingService.getBillingSchemes(basket);
      await Promise.all(
        schemes
          .flatMap((scheme) => this.firstMakerOf(scheme) ?? [])
          .map((maker) => this.load(maker)),
      );
    } catch {
      // Checkout repeats this request and handles its errors.
    }
  }

  async load(maker: CardFieldProvider): Promise<void> {
    if (
      maker === 'OLO_CHECKOUT_JS' &&
      !this.environment.production &&
      this.asked('forcedOloIframeFailure') === 'true'
    ) {
      throw new Error('The address asks for this failure');
    }
    const isThere = await this.templateService.loadScript(this.addresses[maker]);
    if (!isThere) throw new Error(`The script of ${maker} cannot be loaded`);
  }

  /** Returns the possible providers: the restaurant's choice first, then the fallbacks. */
  cardFieldProvidersFor({ supportsolopay }: BillingScheme): CardFieldProvider[] {
    const { olopay, activePciCheckoutProduct, fallbackPciCheckoutProduct } = this.environment;
    const wanted =
      this.asked('pci_payment_override') ||
      this.store.getValue().appState.basket?.restaurant?.cuvel?.primary_pci_provider;
    const all = [
      olopay || supportsolopay ? 'OLO_PAY' : wanted,
      activePciCheckoutProduct,
      fallbackPciCheckoutProduct,
    ];
    return [...new Set(all)].filter((maker) => this.isKnown(maker));
  }

  private firstMakerOf(scheme: BillingScheme): CardFieldProvider | undefined {
    if (scheme.type === PaymentType.CreditCard) return this.cardFieldProvidersFor(scheme)[0];
    // In a browser, Olo Pay also provides the wallets.
    return walletOf(scheme) && !this.environment.isMobileApp ? 'OLO_PAY' : undefined;
  }

  /** Reads a URL parameter with which testers can override a setting. */
  private asked(parameter: string): string | null {
    return this.router.routerState.snapshot.root.queryParamMap.get(parameter);
  }

  private isKnown(maker: string | null | undefined): maker is CardFieldProvider {
    return !!maker && Object.hasOwn(this.addresses, maker);
  }
}
