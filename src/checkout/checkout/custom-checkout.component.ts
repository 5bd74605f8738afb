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
import { GroupOrdering } from '../../bag/group-ordering.service';
import { OrderCostsComponent } from '../../bag/order-costs.component';
import { OrderFactsComponent } from '../../bag/order-facts.component';
import type { Basket } from '../../core/basket/basket';
import { dishesIn } from '../../core/basket/dishes';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { walletOf } from '../../core/payment/digital-wallet';
import { PaymentData } from '../../core/payment/payment-data';
import { basketValidated } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { AvailabilityService } from '../../handoff/availability.service';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { scrollToMiddle } from '../../shared/animation/reduced-motion';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { NetworkService } from '../../shared/shell/network.service';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { OrderSubmission, Payment } from '../order-submission.service';
import { DeviceFrameComponent } from '../payment/device-frame.component';
import { PaymentMethodsComponent } from '../payment/methods/payment-methods.component';
import type { PaymentLine } from '../payment/offered-lines';
import { OwnCheckout } from '../payment/own-checkout/own-checkout';
import { PaymentLines } from '../payment/payment-lines';
import { PhoneWalletComponent } from '../wallets/phone-wallet.component';
import type { WalletPayment } from '../wallets/wallet-payment';
import { WebWalletComponent } from '../wallets/web-wallet.component';
import { CheckoutGuest } from './checkout-guest';
import { CheckoutGuestComponent } from './checkout-guest.component';

/** Who gets the order, how it is paid, and what it costs: then it is placed. */
@Component({
  selector: 'app-custom-checkout',
  templateUrl: './custom-checkout.component.html',
  styleUrls: ['./checkout-sections.scss', './custom-checkout.component.scss'],
  imports: [
    CheckoutGuestComponent,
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
    PhoneWalletComponent,
    UsdDirective,
    WebWalletComponent,
  ],
  providers: [CheckoutGuest, PaymentLines],
  host: { '(input)': 'hasInput = true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomCheckoutComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly basketActions = inject(BasketActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly windows = inject(SharedComponentService);
  private readonly ownCheckout = inject(OwnCheckout);
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly isNative = inject(NativeDevice).isNative;
  protected readonly isOwnDevice = inject(UtilitiesService).isOwnDevice();
  protected readonly guest = inject(CheckoutGuest);
  protected readonly paymentLines = inject(PaymentLines);
  protected readonly submission = inject(OrderSubmission);
  private readonly groupOrdering = inject(GroupOrdering);

  protected readonly connected = inject(NetworkService).connected;
  private readonly held = this.store.appState.basket;
  /** What has been ordered stays in sight until the next page is there. */
  protected readonly basket = linkedSignal<Basket | undefined, Basket | undefined>({
    source: () => this.submission.basket() ?? this.held(),
    computation: (basket, shown) => (basket && !basket.isEmpty() ? basket : shown?.value),
  });
  protected readonly lines = computed(() => dishesIn(this.basket()));

  private readonly paymentBlock = viewChild<ElementRef<HTMLElement>>('payment');

  /** Why an order was refused, where no field says it; until the guest pays in another way. */
  protected readonly refusal = linkedSignal({
    source: this.paymentLines.chosen,
    computation: (): string | undefined => undefined,
  });
  protected hasInput = false;
  private entered = Promise.resolve();
  private isAsking = false;
  /** Nobody has asked for a time on the way here. */
  private asksForTime = this.environment.timeSelectionAtCheckout;

  private readonly isOnTop = whileOnTop(() => {
    const reconnected = fromEvent(window, 'online').subscribe(() => void this.catchUp());
    return () => {
      reconnected.unsubscribe();
      this.store.dispatch(basketValidated(false));
      void this.groupOrdering.setLocked(false);
    };
  });

  /** Whether something would be lost with the page. */
  get isFilledIn(): boolean {
    return this.hasInput || this.guest.contactForm.dirty;
  }

  constructor() {
    describePage();
    // It takes out what can't be had any more, also where a visit begins here.
    inject(AvailabilityService);
    const userId = computed(() => this.guest.user()?.userguid);
    // Whoever signs in or out here has other cards and another name.
    effect(() => {
      userId();
      if (!this.isOnTop()) return;
      untracked(() => {
        this.entered = this.enter();
      });
    });
    let known: string | undefined;
    effectOnTop(() => {
      const place = this.held()?.restaurant?.name;
      if (place && known && place !== known) void this.tellPlace(place);
      known = place ?? known;
    });
  }

  /** Another tab has taken the bag there. The guest reads it before paying; the sum can be the same. */
  private async tellPlace(name: string): Promise<void> {
    await this.overlays.ask({
      title: 'Common.Labels.heads_up',
      description: escapeHtml(translate('Menu.bag_is_elsewhere', { name })),
    });
  }

  private async enter(): Promise<void> {
    if (await this.submission.resume()) return;
    await this.load().catch((failure) => {
      // Who has pressed already reads this first, and presses again.
      this.entered = Promise.resolve();
      return this.busyScreen.uncovered(this.overlays.alertFailure(failure));
    });
    this.leaveWithoutBag();
    if (!this.asksForTime || !this.held()?.inASAPMode()) return;
    this.asksForTime = false;
    void this.windows.showTimeModeSelection({ hideHandOffSelection: true });
  }

  /** Goes on with what the lost connection has cut off: an order that was sent, or the ways to pay. */
  private async catchUp(): Promise<void> {
    if (await this.submission.resume()) return;
    if (this.paymentLines.progress() === 'failed') await this.paymentLines.load();
  }

  private async load(): Promise<void> {
    if (!this.held()) return;
    await Promise.all([this.guest.fill(), this.paymentLines.load(), this.checkBag()]);
  }

  private async checkBag(): Promise<void> {
    if (this.groupOrdering.isHost()) {
      // The host sees and pays what is in the bag now that nobody else can change it.
      await this.groupOrdering.setLocked(true);
      await this.basketActions.getBasket(true);
    }
    const { basket, basketWasValidated } = this.store.getValue().appState;
    if (basket && !basketWasValidated) await this.basketActions.validateBasket();
  }

  /** It can have expired, or have gone with the user who has signed out. */
  private leaveWithoutBag(): void {
    const isIdle = this.isOnTop() && !this.submission.busy();
    if (isIdle && !this.held()) void this.router.navigateByUrl('/');
  }

  protected async submit(): Promise<void> {
    if (!(await this.isAsSeen())) return;
    // All that is missing shows at once, and the guest begins at the top.
    const missing = this.paymentLines.check();
    if (!this.knowsGuest()) return;
    if (missing) {
      leadTo(missing);
      return;
    }
    const line = this.paymentLines.ownCheckout();
    await (line ? this.letPay(line) : this.place(() => this.preparePayment()));
  }

  /**
   * Quick guests press before their name and cards are there. Answers whether the bag that is ready
   * then is the one they have seen.
   */
  private async isAsSeen(): Promise<boolean> {
    const { entered } = this;
    const seen = this.held();
    await this.busyScreen.covered(() => entered);
    const basket = this.held();
    if (entered !== this.entered || !basket || basket.isEmpty()) return false;
    if (basket.total === seen?.total) return true;
    const news = new BagNews('Order.Checkout.total_changed');
    await this.overlays.alertFailure(news);
    return false;
  }

  /** A second tap waits for what the first one has opened. */
  private async letPay(line: PaymentLine): Promise<void> {
    const basket = this.held();
    if (!basket || this.isAsking) return;
    this.isAsking = true;
    const place = (payment: Payment) => this.placeWhole(payment);
    try {
      await this.ownCheckout.pay(basket, line, this.guest.payer(), place);
    } catch (failure) {
      this.paymentLines.takeOff(line.id);
      if (!wasCancelled(failure)) await this.overlays.alertFailure(failure);
    } finally {
      this.isAsking = false;
    }
  }

  /** One way pays the whole sum, and the guest has agreed to it already. */
  private async placeWhole(payment: Payment): Promise<void> {
    await this.place(async () => {
      await this.checkoutActions.renewBasket();
      return payment;
    });
  }

  private async place(prepare: () => Promise<Payment | undefined>): Promise<void> {
    this.refusal.set(undefined);
    const isPlaced = await this.submission.place(async () => {
      await this.guest.save();
      return prepare();
    });
    if (isPlaced) return;
    const refusal = this.submission.error();
    if (refusal) {
      // The old ones stay when they can't be learned.
      this.paymentLines.renewSaved().catch(() => undefined);
      const field = this.refusedInstructions() ?? this.paymentLines.showRefusal(refusal);
      if (!field) this.refusal.set(refusal);
      leadTo(field ?? this.paymentBlock()?.nativeElement);
    }
    if (this.held()?.getOpening()) await this.windows.changeOrderTime();
    this.leaveWithoutBag();
  }

  /** Their field, which says by itself why they could not be saved. */
  private refusedInstructions(): HTMLElement | null {
    return this.guest.instructionsRefusal()
      ? this.element.querySelector<HTMLElement>('#specialInstructions')
      : null;
  }

  /** No other way to pay takes part. */
  protected async payByWallet({ wallet, card }: WalletPayment): Promise<void> {
    const basket = this.held();
    if (!basket || !this.knowsGuest()) return;
    const scheme = this.paymentLines.wallets().find((scheme) => walletOf(scheme) === wallet);
    const agreed = { ...this.guest.payer(), ...card, billingschemeid: scheme?.id };
    await this.placeWhole(this.ownCheckout.walletPayment(basket, wallet, agreed));
  }

  protected knowsGuest(): boolean {
    return this.guest.check(this.element);
  }

  private async preparePayment(): Promise<Payment | undefined> {
    const payment = await this.paymentLines.prepare();
    if ('missing' in payment) {
      leadTo(payment.missing);
      return undefined;
    }
    const { fields, submit, method, cardEntry } = payment;
    const data = new PaymentData({ ...this.guest.payer(), ...fields });
    return { data, submit: submit && (() => submit(data)), method, cardEntry };
  }
}

/** As Apple Pay's own service and prepaid providers say it. */
function wasCancelled(failure: unknown): boolean {
  const { type } = Object(failure) as { type?: string };
  return type === 'cancel' || failure === 'Payment not completed.';
}

function leadTo(element: HTMLElement | undefined): void {
  scrollToMiddle(element);
  element?.focus({ preventScroll: true });
}
