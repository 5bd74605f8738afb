/*
 * Prepares the prepaid provider when the component initializes, without waiting for the guest to
 * place the order. After that, the component's own host element goes to the Google Pay setup,
 * together with a callback that starts the prepaid payment with Google Pay as the wallet.
 */
import { Component, ElementRef, inject, input, OnInit } from '@angular/core';
import { LoggerService } from '../../../core/logger/logger.service';
import { DigitalWallet } from '../../../core/payment/digital-wallet';
import type { PaymentMethod } from '../offered-methods';
import { GooglePayProvider } from './google-pay-provider';
import { PrepaidProvider } from './prepaid-provider';
import { ProviderCheckout } from './provider-checkout';

const logger = new LoggerService('PrepaidWalletComponent');

/** Prepares the prepaid provider, and holds its Google Pay button if it has one. */
@Component({
  selector: 'app-prepaid-wallet',
  template: '',
})
export class PrepaidWalletComponent implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly providerCheckout = inject(ProviderCheckout);
  private readonly prepaid = inject(PrepaidProvider);
  private readonly googlePay = inject(GooglePayProvider);

  readonly method = input.required<PaymentMethod>();

  async ngOnInit(): Promise<void> {
    try {
      await this.providerCheckout.preparePrepaid(this.method());
    } catch (failure) {
      // "Place Order" tries again and shows the error.
      return logger.error('no prepaid provider: ', failure);
    }
    // Reached only after a successful preparation, because the `catch` block returns. The element
    // comes from this component, so the template can stay empty.
    this.googlePay.setUpGooglePay([this.element], () =>
      this.prepaid.triggerPrepaid(DigitalWallet.GooglePay),
    );
  }
}
