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

  private readonly urls: Record<CardFieldProvider, string> = {
    OLO_CHECKOUT_JS: this.environment.oloCheckoutJs,
    PCI_PROXY: this.environment.pciProxyJs,
    OLO_PAY: this.environment.oloPayJs,
  };

  /**
   * Loads the scripts while the guest is still in the bag, so that checkout shows the card fields
   * sooner.
   */
  async preload(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    if (!basket) return;
    try {
      const schemes = await this.oloOrderingService.getBillingSchemes(basket);
      await Promise.all(
        schemes
          .flatMap((scheme) => this.firstProviderOf(scheme) ?? [])
          .map((provider) => this.load(provider)),
      );
    } catch {
      // Checkout repeats this request and handles its errors.
    }
  }

  async load(provider: CardFieldProvider): Promise<void> {
    if (
      provider === 'OLO_CHECKOUT_JS' &&
      !this.environment.production &&
      this.queryParameter('forcedOloIframeFailure') === 'true'
    ) {
      throw new Error('Simulated failure (forcedOloIframeFailure=true)');
    }
    const isLoaded = await this.templateService.loadScript(this.urls[provider]);
    if (!isLoaded) throw new Error(`Failed to load the script of ${provider}`);
  }

  /** Returns the possible providers: the restaurant's choice first, then the fallbacks. */
  cardFieldProvidersFor({ supportsolopay }: BillingScheme): CardFieldProvider[] {
    const { olopay, activePciCheckoutProduct, fallbackPciCheckoutProduct } = this.environment;
    const wanted =
      this.queryParameter('pci_payment_override') ||
      this.store.getValue().appState.basket?.restaurant?.cuvel?.primary_pci_provider;
    const all = [
      olopay || supportsolopay ? 'OLO_PAY' : wanted,
      activePciCheckoutProduct,
      fallbackPciCheckoutProduct,
    ];
    return [...new Set(all)].filter((provider) => this.isKnown(provider));
  }

  private firstProviderOf(scheme: BillingScheme): CardFieldProvider | undefined {
    if (scheme.type === PaymentType.CreditCard) return this.cardFieldProvidersFor(scheme)[0];
    // In a browser, Olo Pay also provides the wallets.
    return walletOf(scheme) && !this.environment.isMobileApp ? 'OLO_PAY' : undefined;
  }

  /** Reads a URL parameter with which testers can override a setting. */
  private queryParameter(parameter: string): string | null {
    return this.router.routerState.snapshot.root.queryParamMap.get(parameter);
  }

  private isKnown(provider: string | null | undefined): provider is CardFieldProvider {
    return !!provider && Object.hasOwn(this.urls, provider);
  }
}
