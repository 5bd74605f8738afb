/*
 * Takes payments that a provider confirms before an order is submitted. `pay` picks a branch by
 * the method's kind, and each branch gives its provider a callback. The callback turns the
 * provider's answer into a `Payment`, which holds the data, a `submit` function and the method's
 * name, and passes it to `placeOrder`. Prepaid methods need a preparation first. The service
 * remembers it by method id, so a component's early call and the later payment share the same one.
 */
import { inject, Injectable } from '@angular/core';
import { UserFacingError } from '../../../api/failure';
import { OloOrderingService } from '../../../api/ordering/olo-ordering.service';
import { TemplateService } from '../../../api/scripts/template.service';
import type { Submission } from '../../../api/store-actions/payment-submitter';
import type { Basket } from '../../../core/basket/basket';
import { ENVIRONMENT } from '../../../core/config/environment';
import { ApplePayData, PaymentData } from '../../../core/payment/payment-data';
import { PaymentType } from '../../../core/payment/payment-type';
import type { DataOf } from '../../../core/record/base-model';
import { BusyScreen } from '../../../shared/busy/busy-screen';
import type { Payment } from '../../order-submission.service';
import type { PaymentMethod } from '../offered-methods';
import { paymentKinds } from '../payment-kinds';
import { ApplePayResponse, ApplePayService } from './apple-pay.service';
import { PrepaidProvider } from './prepaid-provider';

type Payer = Pick<PaymentData, 'firstname' | 'lastname' | 'emailaddress' | 'contactnumber'>;
type PlaceOrder = (payment: Payment) => Promise<void>;

/** Runs Apple Pay and prepaid providers, which take the money before there is an order. */
@Injectable({ providedIn: 'root' })
export class ProviderCheckout {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly applePay = inject(ApplePayService);
  private readonly prepaid = inject(PrepaidProvider);
  /** By payment method id. */
  private readonly preparations = new Map<string, Promise<void>>();

  /** Resolves when the guest has paid or gone back. `placeOrder` submits the paid order. */
  pay(
    basket: Basket,
    paymentMethod: PaymentMethod,
    payer: Payer,
    placeOrder: PlaceOrder,
  ): Promise<void> {
    // The last three kinds share one error. `pay` isn't async, so this error is thrown at once
    // instead of arriving as a rejected promise.
    switch (paymentMethod.kind) {
      case PaymentType.External:
        return this.payWithApple(basket, paymentMethod, payer, placeOrder);
      case PaymentType.Prepaid:
        return this.payPrepaid(basket, paymentMethod, payer, placeOrder);
      case PaymentType.CreditCard:
      case PaymentType.GiftCard:
      case PaymentType.PayInStore:
        throw new Error(`"${paymentMethod.kind}" has no provider checkout.`);
    }
  }

  /** Creates the payment that the guest confirmed in a wallet's sheet. */
  walletPayment(method: string, agreed: DataOf<ApplePayData>): Payment {
    // The fixed fields come after the spread, so they win over fields of the same name in
    // `agreed`.
    const data = new ApplePayData({
      ...agreed,
      usertype: 'guest',
      authtoken: null,
      billingmethod: paymentKinds.external.billingmethod,
    });
    // The basket is a parameter here, so whoever calls `submit` decides which state of the basket
    // is paid.
    const submit: Submission = (basket) => this.oloOrderingService.makeBasketPayment(basket, data);
    return { data, submit, method };
  }

  /** Prepares the prepaid provider for a payment method, once. The next call retries a failure. */
  preparePrepaid(method: PaymentMethod): Promise<void> {
    const { id } = method;
    // The promise itself is stored, not its result, so a second call during a running preparation
    // joins it instead of starting another.
    const preparation = this.preparations.get(id) ?? this.initializePrepaid(method);
    this.preparations.set(id, preparation);
    // Forgets a failed preparation, so that the next call starts afresh. The caller still gets the
    // original promise and sees its rejection.
    preparation.catch(() => this.preparations.delete(id));
    return preparation;
  }

  private async payPrepaid(
    basket: Basket,
    paymentMethod: PaymentMethod,
    payer: Payer,
    placeOrder: PlaceOrder,
  ) {
    // The busy screen covers only the preparation, not the time that the guest then spends in the
    // provider's checkout. If the preparation fails, the checkout doesn't start.
    await this.busyScreen.showDuring(() => this.preparePrepaid(paymentMethod));
    return this.prepaid.checkout(basket, paymentMethod, ({ transactionId, description }) => {
      const method = description ?? paymentMethod.scheme.name;
      const data = new PaymentData({
        ...payer,
        billingmethod: paymentKinds.prepaid.billingmethod,
        cuvel: { payment: { transactionId } },
        prepaiddescription: method,
        prepaidtransactionid: transactionId,
      });
      const submit: Submission = (basket) => this.oloOrderingService.submitBasket(basket, data);
      return placeOrder({ data, submit, method });
    });
  }

  private async initializePrepaid(method: PaymentMethod): Promise<void> {
    await this.prepaid.initialize(method);
    // Without a configured provider or scripts the list is empty, and the preparation is complete
    // after `initialize`.
    const { scripts = [] } = this.environment.prepaidProvider ?? {};
    const loads = scripts.map((address) => this.templateService.loadScript(address));
    const areLoaded = await Promise.all(loads);
    // `loadScript` reports a failure as `false`. Throwing turns it into a rejection, which makes
    // `preparePrepaid` forget the attempt: results of `[true, false]` fail the whole preparation.
    if (areLoaded.includes(false)) throw new UserFacingError('Error.not_loaded');
  }

  private payWithApple(
    basket: Basket,
    paymentMethod: PaymentMethod,
    payer: Payer,
    placeOrder: PlaceOrder,
  ) {
    return this.applePay.checkout(basket, paymentMethod, (response, { zip }) => {
      const card = { ...readApplePayCard(response, this.applePay.isAvailableForIOS()), zip };
      const billingschemeid = paymentMethod.scheme.id;
      return placeOrder(
        this.walletPayment(paymentMethod.name, { ...payer, ...card, billingschemeid }),
      );
    });
  }
}

/** Recognizes how Apple Pay and prepaid providers report that the guest canceled. */
export function isCancellation(failure: unknown): boolean {
  // `Object()` turns null and undefined into an empty object, so reading `type` can't fail. A
  // plain string has no `type` and is compared as a whole below.
  const { type } = Object(failure) as { type?: string };
  return type === 'cancel' || failure === 'Payment not completed.';
}

/** Returns the encrypted card, its type and its last four digits. */
function readApplePayCard(response: ApplePayResponse, isPhone: boolean) {
  const { paymentData = '', paymentMethod } = response;
  // On the phone, `paymentData` is JSON in base64 and is decoded into an object first. Otherwise
  // the whole response serves as the token.
  const token = isPhone ? { paymentData: JSON.parse(atob(paymentData)) as unknown } : response;
  const name = response.paymentMethodDisplayName ?? paymentMethod?.displayName ?? '';
  const network = response.paymentMethodNetwork ?? paymentMethod?.network ?? '';
  // `btoa()` fails for characters outside Latin-1, which names can contain.
  const bytes = new TextEncoder().encode(JSON.stringify(token));
  // The display name starts with the network, followed by one separator: for "Visa 1234" and
  // "Visa", `slice(5)` leaves "1234".
  return {
    cardnumber: btoa(String.fromCharCode(...bytes)),
    digitalwallet: { cardtype: network, cardlastfour: name.slice(network.length + 1) },
  };
}
