import { computed, inject, Injectable } from '@angular/core';
import { firstValueFrom, from, timeout } from 'rxjs';
import { ReadableFailure } from '../../../api/failure';
import { TemplateService } from '../../../api/scripts/template.service';
import type { Basket } from '../../../core/basket/basket';
import { ENVIRONMENT } from '../../../core/config/environment';
import { formatUSD } from '../../../core/money/money';
import type { PrepaidPayment } from '../../../core/state/app-state/app-state';
import { setPrepaidPayment } from '../../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../../core/state/root-state';
import { escapeHtml } from '../../../core/texts/escape-html';
import { translate } from '../../../core/texts/translate';
import { BusyScreen } from '../../../shared/busy/busy-screen';
import { OverlayService } from '../../../shared/overlays/overlay.service';
import type { PaymentLine } from '../offered-lines';

/** In milliseconds: the guest waits while the money goes back. */
const patience = 10_000;

interface Receipt {
  transactionId: string;
  /** For the guest and the analytics: "Campus Meal Plan" */
  description?: string;
}

/** What the scripts of the setting `prepaidProvider` put at `window.prepaidProvider`. */
interface ProviderScript {
  /** Calls `pay` once the guest has agreed; fails with `type` "cancel" when they have not. */
  checkout(
    basket: Basket,
    line: PaymentLine,
    pay: (receipt: Receipt) => Promise<void>,
  ): Promise<void>;
  /** For money that no order has come of. */
  giveBack?(transactionId: string): Promise<void>;
}

/**
 * Money that the guest has with somebody else, such as a meal plan. It is taken before there is an
 * order, and stays noted until it has paid for one or the guest knows what becomes of it.
 */
@Injectable({ providedIn: 'root' })
export class PrepaidProvider {
  private readonly templateService = inject(TemplateService);
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly scripts = inject(ENVIRONMENT).prepaidProvider?.scripts ?? [];

  /** What has paid for the bag as it is already. */
  readonly paid = computed(() => {
    const { basket, prepaidPayment } = this.store.appState;
    const [bag, payment] = [basket(), prepaidPayment()];
    return payment?.basketId === bag?.id && payment?.total === bag?.total ? payment : undefined;
  });

  /** Lets the guest pay, unless they have already. Answers nothing when they go back. */
  async checkout(basket: Basket, line: PaymentLine): Promise<PrepaidPayment | undefined> {
    const paid = this.paid();
    if (paid) return paid;
    await this.giveBack();
    const provider = await this.busyScreen.covered(() => this.open());
    return new Promise((resolve, reject) => {
      const pay = async ({ transactionId, description }: Receipt) => {
        const name = description ?? line.scheme.name;
        const payment = { basketId: basket.id, total: basket.total, transactionId, name };
        this.store.dispatch(setPrepaidPayment(payment));
        resolve(payment);
      };
      provider.checkout(basket, line, pay).then(() => resolve(undefined), reject);
    });
  }

  /** For money that can't pay any more: the guest gets it back, or reads whom to ask for it. */
  async giveBack(): Promise<void> {
    const payment = this.store.getValue().appState.prepaidPayment;
    if (!payment) return;
    const outcome = await this.busyScreen.covered(() => this.settle(payment));
    const { name, total, transactionId } = payment;
    const description = translate(outcome, { name, amount: formatUSD(total), transactionId });
    await this.overlays.ask({
      title: 'Common.Labels.heads_up',
      description: escapeHtml(description),
    });
    this.store.dispatch(setPrepaidPayment());
  }

  /** Answers what to tell the guest. */
  private async settle({ basketId, transactionId }: PrepaidPayment): Promise<string> {
    const { basket, unansweredPayment } = this.store.getValue().appState;
    // The bag has gone before anybody heard whether it was ordered.
    const isUnknown = basket?.id !== basketId && unansweredPayment?.basketId === basketId;
    if (isUnknown) return 'Order.Checkout.prepaid_unknown';
    if (!(await this.takesBack(transactionId))) return 'Order.Checkout.prepaid_not_back';
    this.store.dispatch(setPrepaidPayment());
    return 'Order.Checkout.prepaid_back';
  }

  private takesBack(transactionId: string): Promise<boolean> {
    const given = this.open().then(async (provider) => {
      await provider.giveBack?.(transactionId);
      return !!provider.giveBack;
    });
    return firstValueFrom(from(given).pipe(timeout(patience))).catch(() => false);
  }

  private async open(): Promise<ProviderScript> {
    await this.load();
    const { prepaidProvider } = window as unknown as { prepaidProvider?: ProviderScript };
    if (!prepaidProvider) throw new ReadableFailure('Error.not_loaded');
    return prepaidProvider;
  }

  /** Called while the guest still chooses. */
  async load(): Promise<void> {
    await Promise.all(this.scripts.map((address) => this.templateService.loadScript(address)));
  }
}
