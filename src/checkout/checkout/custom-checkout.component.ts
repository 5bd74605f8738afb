import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { fromEvent } from 'rxjs';
import { BagNews } from '../../api/failure';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { CheckoutActions } from '../../api/store-actions/checkout-actions';
import { SharedRuns } from '../../api/store-actions/shared-runs';
import { OrderCostsComponent } from '../../bag/order-costs.component';
import { OrderFactsComponent } from '../../bag/order-facts.component';
import type { Basket } from '../../core/basket/basket';
import { dishesIn } from '../../core/basket/dishes';
import { ENVIRONMENT } from '../../core/config/environment';
import { PaymentType } from '../../core/payment/payment-type';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { scrollToMiddle } from '../../shared/animation/reduced-motion';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { NetworkService } from '../../shared/shell/network.service';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { OrderSubmission, Payment } from '../order-submission.service';
import { DeviceFrameComponent } from '../payment/device-frame.component';
import { PaymentMethodsComponent } from '../payment/methods/payment-methods.component';
import type { PaymentLine } from '../payment/offered-lines';
import { OwnCheckout, wasCancelled } from '../payment/own-checkout/own-checkout';
import { PaymentLines } from '../payment/payment-lines';
import { CheckoutBag } from './checkout-bag';
import { CheckoutGuest } from './checkout-guest';
import { CheckoutGuestComponent } from './checkout-guest.component';
import { CheckoutWalletComponent } from './checkout-wallet.component';

/** What the guest has read when they agree to pay. */
interface Agreement {
  bag: Basket;
  /** Who pays how much. */
  shares: string;
}

/** Who gets the order, how it is paid, and what it costs: then it is placed. */
@Component({
  selector: 'app-custom-checkout',
  templateUrl: './custom-checkout.component.html',
  styleUrls: ['./checkout-sections.scss', './custom-checkout.component.scss'],
  imports: [
    CheckoutGuestComponent,
    CheckoutWalletComponent,
    CustomFooterComponent,
    CustomBasketCardComponent,
    DeviceFrameComponent,
    IonContent,
    OrderCostsComponent,
    OrderFactsComponent,
    PaymentMethodsComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    UsdDirective,
  ],
  providers: [CheckoutBag, CheckoutGuest, PaymentLines],
  host: { '(input)': 'hasInput = true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomCheckoutComponent {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly basketActions = inject(BasketActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly windows = inject(SharedComponentService);
  private readonly ownCheckout = inject(OwnCheckout);
  private readonly runs = new SharedRuns();
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly connected = inject(NetworkService).connected;
  protected readonly submission = inject(OrderSubmission);
  protected readonly bag = inject(CheckoutBag);
  protected readonly guest = inject(CheckoutGuest);
  private readonly paymentLines = inject(PaymentLines);

  protected readonly lines = computed(() => dishesIn(this.bag.shown()));
  /** Why an order was refused, where no field says it; until the bag or what pays for it changes. */
  protected readonly refusal = linkedSignal({
    source: () => [this.paymentLines.chosen(), this.bag.basket()],
    computation: (): string | undefined => undefined,
  });
  private readonly paymentBlock = viewChild<ElementRef<HTMLElement>>('payment');

  protected hasInput = false;
  /** What the guest has read as the finger comes down; before it lifts, an answer can change it. */
  private read?: Agreement;
  /** Ends once all is there that the guest pays for and with. */
  private entered = Promise.resolve();
  /** Nobody has asked for a time on the way here. */
  private asksForTime = this.environment.timeSelectionAtCheckout;

  private readonly isOnTop = whileOnTop(() => {
    const returns = fromEvent(window, 'online').subscribe(() => void this.catchUp());
    returns.add(
      fromEvent<PageTransitionEvent>(window, 'pageshow').subscribe(({ persisted }) => {
        // Friends were let in again when the host left the site.
        if (persisted) this.entered = this.enter(() => this.bag.check());
      }),
    );
    return () => returns.unsubscribe();
  });

  /** Whether something would be lost with the page. */
  get isFilledIn(): boolean {
    return this.hasInput || this.guest.contactForm.dirty;
  }

  constructor() {
    describePage();
    const userId = computed(() => this.guest.user()?.userguid);
    // Whoever signs in or out here has other cards and another name.
    effect(() => {
      userId();
      if (!this.isOnTop()) return;
      untracked(() => {
        this.entered = this.enter();
      });
    });
    effectOnTop(() => {
      if (this.bag.isPayable() || this.submission.busy()) return;
      this.hasInput = false;
      void this.router.navigateByUrl('/order/my-bag');
    });
  }

  private async enter(load = () => this.load()): Promise<void> {
    if (await this.submission.resume()) return;
    await load().catch((failure) => {
      // Who has pressed already reads this first, and presses again.
      this.entered = Promise.resolve();
      return this.busyScreen.uncovered(this.overlays.alertFailure(failure));
    });
    this.leaveWithoutBag();
    if (!this.asksForTime || !this.bag.basket()?.inASAPMode()) return;
    this.asksForTime = false;
    void this.windows.showTimeModeSelection({ hideHandOffSelection: true });
  }

  private async load(): Promise<void> {
    if (!this.bag.basket()) return;
    await Promise.all([this.guest.fill(), this.paymentLines.load(), this.bag.check()]);
  }

  /** Goes on with what the lost connection has cut off: an order that was sent, or the ways to pay. */
  private async catchUp(): Promise<void> {
    if (await this.submission.resume()) return;
    if (this.paymentLines.progress() === 'failed') await this.paymentLines.load();
  }

  /** It can have expired, or have gone with the user who has signed out. */
  private leaveWithoutBag(): void {
    const isIdle = this.isOnTop() && !this.submission.busy();
    if (isIdle && !this.bag.basket()) void this.router.navigateByUrl('/');
  }

  protected look(): void {
    const bag = this.bag.shown();
    this.read = bag && { bag, shares: this.paymentLines.shares() };
  }

  protected async submit(): Promise<void> {
    // Keys and screen readers press without a finger.
    if (!this.read) this.look();
    const { read } = this;
    this.read = undefined;
    if (!read || !(await this.isReady()) || !(await this.bag.isStill(read.bag))) return;
    // All that is missing shows at once, and the guest begins at the top.
    const missing = this.paymentLines.check();
    if (!this.guest.check()) return;
    if (missing) return leadTo(missing);
    const line = this.paymentLines.ownCheckout();
    if (line) return this.runs.share([], () => this.letPay(line));
    await this.place(() => this.preparePayment(read), read.bag);
  }

  /** Quick guests press before their name and cards are there. */
  private async isReady(): Promise<boolean> {
    const { entered } = this;
    await this.busyScreen.covered(() => entered);
    return entered === this.entered;
  }

  private async preparePayment({ shares }: Agreement): Promise<Payment | undefined> {
    const payment = await this.paymentLines.prepare(this.guest.payer());
    if ('missing' in payment) {
      leadTo(payment.missing);
      return undefined;
    }
    // Who was too quick for the ways to pay has read none.
    const isOther = shares && shares !== this.paymentLines.shares();
    if (isOther) throw new BagNews('Order.Checkout.shares_changed');
    return payment;
  }

  private async letPay(line: PaymentLine): Promise<void> {
    const basket = this.bag.basket();
    if (!basket) return;
    const place = (payment: Payment) => this.placeWhole(payment, basket);
    try {
      // It takes the money at once: nothing should refuse the order after that.
      if (line.kind === PaymentType.Prepaid && !(await this.isAccepted(basket))) return;
      await this.ownCheckout.pay(basket, line, this.guest.payer(), place);
    } catch (failure) {
      this.paymentLines.takeOff(line.id);
      if (!wasCancelled(failure)) await this.overlays.alertFailure(failure);
    }
  }

  /** Whether only the money is missing. If not, the guest reads why, or has the order already. */
  private async isAccepted(basket: Basket): Promise<boolean> {
    let isAccepted = false;
    await this.place(async () => {
      await this.basketActions.validateBasket();
      this.submission.expectUnchanged(basket);
      isAccepted = true;
      return undefined;
    });
    return isAccepted;
  }

  /** One way pays the whole sum, and the guest has agreed to it already, for the bag that they `read`. */
  protected async placeWhole(payment: Payment, read?: Basket): Promise<void> {
    await this.place(async () => {
      await this.checkoutActions.renewBasket();
      return payment;
    }, read);
  }

  private async place(prepare: () => Promise<Payment | undefined>, read?: Basket): Promise<void> {
    this.refusal.set(undefined);
    const isPlaced = await this.submission.place(async () => {
      await this.guest.save();
      const payment = await prepare();
      if (payment) await this.ownCheckout.makeWayFor(payment);
      return payment;
    }, read);
    if (isPlaced) return;
    const refusal = this.submission.error();
    if (refusal) this.showRefusal(refusal);
    const basket = this.bag.basket();
    if (basket?.getOpening() || basket?.isWantedTooSoon()) await this.windows.changeOrderTime();
    this.leaveWithoutBag();
  }

  private showRefusal(refusal: string): void {
    // The old ones stay when they can't be learned.
    this.paymentLines.renewSaved().catch(() => undefined);
    const field = this.guest.refusedField() ?? this.paymentLines.showRefusal(refusal);
    if (!field) this.refusal.set(refusal);
    leadTo(field ?? this.paymentBlock()?.nativeElement);
  }
}

function leadTo(element: HTMLElement | undefined): void {
  scrollToMiddle(element);
  element?.focus({ preventScroll: true });
}
