import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { requireBody } from '../../../api/api-client';
import { RequestCache } from '../../../api/cache/request-cache';
import { OloOrderingService } from '../../../api/ordering/olo-ordering.service';
import { ENVIRONMENT } from '../../../core/config/environment';
import { Order } from '../../../core/order/order';
import type { OloCheckoutPaymentToken } from '../../../core/payment/card-entry';
import type { PaymentData } from '../../../core/payment/payment-data';
import { StoreHandle } from '../../../core/state/root-state';
import { translate } from '../../../core/texts/translate';
import { withTimeout } from '../../../core/with-timeout';
import { PaymentScripts } from '../../../shared/payment/payment-scripts';
import type { CollectedPayment } from '../payment-form';
import type { CardFields, CardPlaces } from './card-fields';

interface CheckoutFrame {
  initialize(options: object): unknown;
  on(event: 'ready' | 'success' | 'error', handler: (details?: unknown) => void): void;
  submit(order: object): void;
}

declare const Olo: {
  CheckoutFrame: new (places: { cardElement: string; cvvElement: string }) => CheckoutFrame;
};

/** Olo's checkout frame. It submits the whole order, because only the frame knows the card. */
@Injectable()
export class OloCheckoutFields implements CardFields {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly requestCache = inject(RequestCache);
  private readonly scripts = inject(PaymentScripts);
  private frame?: CheckoutFrame;
  private token?: OloCheckoutPaymentToken;
  /** The basket and user for which the token is valid. */
  private tokenKey?: string;

  readonly label = 'Payment-OLO';

  async load(): Promise<void> {
    await Promise.all([this.scripts.load('OLO_CHECKOUT_JS'), this.getValidToken()]);
  }

  async draw({ number, cvv }: CardPlaces): Promise<void> {
    const frame = new Olo.CheckoutFrame({ cardElement: number.id, cvvElement: cvv.id });
    const ready = new Promise<void>((resolve) => frame.on('ready', () => resolve()));
    const style = `background: transparent; border: 0; color: #534e4c; font: ${remOf(number)} sans-serif; height: 100vh; outline: 0; padding: 0; width: 100%`;
    await frame.initialize({
      brandAccessId: this.environment.oloCheckoutBrandAccessId,
      styles: { cardNumber: style, cvv: style },
      cardNumber: { placeholder: translate('Common.Labels.card_number') },
      cvv: { placeholder: translate('Common.Labels.Payment.cvv') },
    });
    await ready;
    this.frame = frame;
  }

  async collectCard(): Promise<CollectedPayment> {
    const { accesstoken } = await this.getValidToken();
    return { account: {}, submit: (payment) => this.submit(payment, accesstoken) };
  }

  private async submit(payment: PaymentData, accessToken: string): Promise<Order> {
    const { frame } = this;
    const { basket } = this.store.getValue().appState;
    const response = new Promise<Order>((resolve, reject) => {
      frame?.on('success', (order) => resolve(order as Order));
      frame?.on('error', (errors) => {
        // The token itself may have been rejected.
        this.token = undefined;
        reject(rejectionFrom(errors));
      });
      frame?.submit({ id: basket?.id, ...payment, accessToken });
    });
    const order = requireBody(await withTimeout(30, response), 'id');
    // The frame doesn't use our client, which clears the cache after an order.
    this.requestCache.clear();
    return new Order({ ...order, restaurant: basket?.restaurant });
  }

  /** Gets a new token if the old one has expired or the user has changed. */
  private async getValidToken(): Promise<OloCheckoutPaymentToken> {
    const { basket, authentication } = this.store.getValue().appState;
    if (!basket) throw new Error('There is no basket to pay for');
    const purpose = `${basket.id} ${authentication?.userguid}`;
    if (this.token?.isValid() && this.tokenKey === purpose) return this.token;
    this.token = await this.oloOrderingService.getOloCheckoutPaymentToken(
      basket,
      authentication?.authtoken,
    );
    this.tokenKey = purpose;
    return this.token;
  }
}

/** Converts the frame's error. Its code can be the platform's status, or 0 without a response. */
function rejectionFrom(errors: unknown): HttpErrorResponse {
  const [first] = [errors].flat() as { code?: number | string | null; description?: string }[];
  const code = first?.code;
  return new HttpErrorResponse({
    status: code === 0 ? 0 : Math.max(Number(code) || 0, 400),
    error: { message: first?.description },
  });
}

/**
 * Returns the length of 1rem in pixels, the size of our text. The font size itself would include the
 * text size of an Android phone, which then enlarges the text in the frame, too.
 */
function remOf(element: HTMLElement): string {
  element.style.width = '1rem';
  const { width } = getComputedStyle(element);
  element.style.width = '';
  return width;
}
