import { inject, Injectable } from '@angular/core';
import { OloOrderingService } from '../../../api/ordering/olo-ordering.service';
import type { Basket } from '../../../core/basket/basket';
import { ApplePayData, PaymentData } from '../../../core/payment/payment-data';
import { PaymentType } from '../../../core/payment/payment-type';
import type { DataOf } from '../../../core/record/base-model';
import type { Payment } from '../../order-submission.service';
import type { PaymentLine } from '../offered-lines';
import { paymentKinds } from '../payment-kinds';
import { ApplePayResponse, ApplePayService } from './apple-pay.service';
import { PrepaidProvider } from './prepaid-provider';

type Payer = Pick<PaymentData, 'firstname' | 'lastname' | 'emailaddress' | 'contactnumber'>;
type PlaceOrder = (payment: Payment) => Promise<void>;

/** Lets those take the money who do so by themselves, before there is an order. */
@Injectable({ providedIn: 'root' })
export class OwnCheckout {
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly applePay = inject(ApplePayService);
  private readonly prepaid = inject(PrepaidProvider);

  /** Ends when the guest has paid or gone back; `place` sends the order that is paid. */
  pay(basket: Basket, line: PaymentLine, payer: Payer, place: PlaceOrder): Promise<void> {
    switch (line.kind) {
      case PaymentType.External:
        return this.payWithApple(basket, line, payer, place);
      case PaymentType.Prepaid:
        return this.payPrepaid(basket, line, payer, place);
      case PaymentType.CreditCard:
      case PaymentType.GiftCard:
      case PaymentType.PayInStore:
        throw new Error(`"${line.kind}" is paid with the order.`);
    }
  }

  /** Nobody pays twice: what a prepaid provider has taken before goes back when another way pays. */
  async makeWayFor({ data }: Payment): Promise<void> {
    if (data.billingmethod !== paymentKinds.prepaid.billingmethod) await this.prepaid.giveBack();
  }

  /** For what the guest has agreed to in the sheet of a wallet. */
  walletPayment(basket: Basket, method: string, agreed: DataOf<ApplePayData>): Payment {
    const data = new ApplePayData({
      ...agreed,
      usertype: 'guest',
      authtoken: null,
      billingmethod: paymentKinds.external.billingmethod,
    });
    const submit = () => this.oloOrderingService.makeBasketPayment(basket, data);
    return { data, submit, method };
  }

  private async payPrepaid(basket: Basket, line: PaymentLine, payer: Payer, place: PlaceOrder) {
    const payment = await this.prepaid.checkout(basket, line);
    if (!payment) return;
    const { transactionId, name } = payment;
    const data = new PaymentData({
      ...payer,
      billingmethod: paymentKinds.prepaid.billingmethod,
      cuvel: { payment: { transactionId } },
      prepaiddescription: name,
      prepaidtransactionid: transactionId,
    });
    const submit = () => this.oloOrderingService.submitBasket(basket, data);
    await place({ data, submit, method: name });
    // Without an order it pays for the next try, as long as that costs the same.
    if (!this.prepaid.paid()) await this.prepaid.giveBack();
  }

  private payWithApple(basket: Basket, line: PaymentLine, payer: Payer, place: PlaceOrder) {
    return this.applePay.checkout(basket, line, (response, { zip }) => {
      const card = { ...cardIn(response, this.applePay.isAvailableForIOS()), zip };
      const billingschemeid = line.scheme.id;
      return place(this.walletPayment(basket, line.name, { ...payer, ...card, billingschemeid }));
    });
  }
}

/** As Apple Pay's own service and prepaid providers say it. */
export function wasCancelled(failure: unknown): boolean {
  const { type } = Object(failure) as { type?: string };
  return type === 'cancel' || failure === 'Payment not completed.';
}

/** What stands for the card, and how the guest knows it: "Visa 1234". */
function cardIn(response: ApplePayResponse, isPhone: boolean) {
  const { paymentData = '', paymentMethod } = response;
  const token = isPhone ? { paymentData: JSON.parse(atob(paymentData)) as unknown } : response;
  const name = response.paymentMethodDisplayName ?? paymentMethod?.displayName ?? '';
  const network = response.paymentMethodNetwork ?? paymentMethod?.network ?? '';
  // Names have letters that Base64 does not take as they are.
  const bytes = new TextEncoder().encode(JSON.stringify(token));
  return {
    cardnumber: btoa(String.fromCharCode(...bytes)),
    digitalwallet: { cardtype: network, cardlastfour: name.slice(network.length + 1) },
  };
}
