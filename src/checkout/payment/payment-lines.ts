import { computed, DOCUMENT, inject, Injectable, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { toUSD } from '../../core/money/money';
import type { BillingScheme, BillingSchemeAccount } from '../../core/order/billing-scheme';
import type { Order } from '../../core/order/order';
import { PaymentBillingAccount, PaymentData } from '../../core/order/payment-data';
import { PaymentType } from '../../core/payment/payment-type';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { choose, Payer, Share, shareBill, takeOff } from './payment-rules';

/** A way to pay that the guest can choose: a saved card, a new one, a gift card, or at the till. */
export interface PaymentLine extends Payer {
  id: string;
  scheme: BillingScheme;
  /** What the guest has saved; none for a new card. */
  account?: BillingSchemeAccount;
}

/**
 * How one submission pays. It holds what nobody else may see: hand it on, and keep none of it.
 */
export interface PreparedPayment {
  /** Belongs into the record that is sent, beside the contact details. */
  fields: Partial<PaymentData>;
  /** Sends the record in a way of its own; without it the ordering client does. */
  submit?: (payment: PaymentData) => Promise<Order>;
  /** For analytics: "Apple Pay", or "Credit Card, Mornvale Gift Cards". */
  method: string;
  /** For analytics, when a new card pays: whose fields have taken it. */
  cardEntry?: 'OloPay' | 'Payment-OLO' | 'Payment-PCI';
}

/** The place that the guest has to mend first, with a word about the fault beside it. */
export interface Unready {
  missing: HTMLElement;
}

/**
 * The ways to pay for the bag, and who pays what. The checkout page provides it, shows
 * `<app-payment-methods>` and, when the guest places the order:
 *
 *     const missing = contactFaults() ?? paymentLines.check();
 *     if (missing) return scrollToMiddle(missing);
 *     const payment = await paymentLines.prepare();
 *     if ('missing' in payment) return scrollToMiddle(payment.missing);
 *     const data = new PaymentData({ ...contact, ...payment.fields });
 *     await actions.checkout(data, payment.submit && (() => payment.submit(data)));
 *
 * What the platform says of a refused payment goes to `showRefusal()`, which marks the field.
 */
@Injectable()
export class PaymentLines {
  private readonly document = inject(DOCUMENT);
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly selectors = inject(AppStateSelectors);
  private readonly basket = toSignal(this.selectors.basket);
  private readonly user = toSignal(this.selectors.authentication);

  private readonly choices = signal<PaymentLine[]>([]);
  private readonly bill = computed(() => {
    const { total = 0, tip = 0 } = this.basket() ?? {};
    return { total, tip, canSplit: this.canSplit() };
  });
  private readonly canSplit = computed(
    () => this.basket()?.restaurant?.supportssplitpayments !== false,
  );

  /** In the order of display, each with what it pays. */
  readonly lines = computed<(PaymentLine & Share)[]>(() => {
    const shares = shareBill(this.choices(), this.bill());
    return this.choices().map((line, index) => ({ ...line, ...shares[index]! }));
  });
  /** What nothing that is chosen pays for. */
  readonly amountLeft = computed(() =>
    toUSD(this.lines().reduce((left, { amount }) => left - amount, this.bill().total)),
  );

  /** Asks for the ways to pay; call it when the page is entered, and when the guest has signed in. */
  async load(): Promise<void> {
    const basket = this.basket();
    if (!basket) return;
    const schemes = await this.oloOrderingService.getBillingSchemes(basket, true);
    const { excludeBillingSchemesById, excludeBillingSchemesByName } = this.environment;
    const offered = schemes.filter(
      ({ id, name }) =>
        !excludeBillingSchemesById.includes(id) && !excludeBillingSchemesByName.includes(name),
    );
    const lines = offered.flatMap((scheme) => this.linesOf(scheme, basket));
    this.choices.set(this.chosenAtFirst(lines));
  }

  choose(id: string): void {
    const line = this.choices().find((each) => each.id === id);
    if (line) this.choices.update((lines) => choose(lines, line, this.canSplit()));
  }

  /** Only gift cards are taken off; another way to pay replaces any other. */
  takeOff(id: string): void {
    const line = this.choices().find((each) => each.id === id);
    if (line) this.choices.update((lines) => takeOff(lines, line, this.canSplit()));
  }

  /** What the guest has to mend before the order can be sent, if anything. */
  check(): HTMLElement | undefined {
    return this.amountLeft() > 0 ? this.block() : undefined;
  }

  async prepare(): Promise<PreparedPayment | Unready> {
    const paying = this.lines().filter(({ pays }) => pays);
    const names = paying.map(({ scheme }) => scheme.name);
    return {
      fields: { billingaccounts: paying.map((line) => accountOf(line)) },
      method: names.sort().join(', '),
    };
  }

  /** Marks the field that a refusal speaks of, and answers it. */
  showRefusal(_message: string): HTMLElement | undefined {
    return undefined;
  }

  private block(): HTMLElement | undefined {
    return this.document.querySelector<HTMLElement>('app-payment-methods') ?? undefined;
  }

  private linesOf(scheme: BillingScheme, basket: Basket): PaymentLine[] {
    const saved = scheme.accounts
      .filter(({ accountid, cardtype, balance }) => accountid && (cardtype || balance?.balance))
      .sort((one, other) => (one.balance?.balance ?? 0) - (other.balance?.balance ?? 0))
      .map((account) => savedLine(scheme, account, this.environment.giftCardTypes));
    const line = { id: `new-${scheme.id}`, kind: scheme.type, scheme, chosen: false };
    return this.takesAnew(scheme, basket) ? [...saved, line] : saved;
  }

  private takesAnew({ type }: BillingScheme, basket: Basket): boolean {
    if (type !== PaymentType.PayInStore) return false;
    const { isKiosk, production } = this.environment;
    const most = basket.restaurant?.maximumpayinstoreorder;
    const isTooMuch = basket.isPickup() && !!most && basket.subtotal > most;
    return production && !isKiosk && !isTooMuch;
  }

  /** Users begin with what they have marked as usual, guests with the first way to pay. */
  private chosenAtFirst(lines: PaymentLine[]): PaymentLine[] {
    const [first] = lines;
    const usual = lines.filter(({ isDefault }) => isDefault);
    const takesFirst =
      first && (!this.user() || (first.account && !this.environment.addCreditCardViaButton));
    const begin = usual.length || !takesFirst ? usual : [first];
    return begin.reduceRight(
      (all, { id }) =>
        choose(
          all,
          all.find((line) => line.id === id)!,
          this.canSplit(),
        ),
      lines,
    );
  }
}

function savedLine(
  scheme: BillingScheme,
  account: BillingSchemeAccount,
  giftCardTypes: string[],
): PaymentLine {
  const isGiftCard = giftCardTypes.includes(account.accounttype);
  return {
    id: account.accountid,
    kind: isGiftCard ? PaymentType.GiftCard : PaymentType.CreditCard,
    scheme,
    account,
    balance: account.balance?.balance,
    isDefault: account.isdefault,
    chosen: false,
  };
}

function accountOf({ kind, scheme, account, amount, tip }: PaymentLine & Share) {
  const share = { amount, tipportion: tip };
  if (!account) return new PaymentBillingAccount({ ...share, billingmethod: 'cash' });
  return new PaymentBillingAccount({
    ...share,
    billingmethod: 'billingaccount',
    billingaccountid: account.accountid,
    // Saved gift cards are known by their account alone.
    ...(kind === PaymentType.CreditCard && { billingschemeid: scheme.id }),
  });
}
