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
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { fromEvent, map, merge } from 'rxjs';
import { writeStored } from '../../core/browser-storage';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { BasketSettingsActions } from '../../api/store-actions/basket-settings-actions';
import { CheckoutActions } from '../../api/store-actions/checkout-actions';
import { ContactActions } from '../../api/store-actions/contact-actions';
import { AccountService } from '../../app/account/account.service';
import { scrollToMiddle } from '../../app/animation/reduced-motion';
import { SeoService } from '../../app/document/seo.service';
import { Ga4EventDirective } from '../../app/events/ga4-event.directive';
import { scrollToFirstInvalidControl } from '../../app/forms/first-invalid-control';
import { formatPhone } from '../../app/forms/phone';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { OverlayService } from '../../app/overlays/overlay.service';
import { NetworkService } from '../../app/shell/network.service';
import { whileOnTop } from '../../app/shell/page-stack';
import { LocalAppStateActions } from '../../app/state/local-app-state-actions';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { UsdPipe } from '../../app/texts/usd.pipe';
import { BagService } from '../../bag/bag.service';
import { CustomBasketCardComponent } from '../../bag/basket-card/custom-basket-card.component';
import { OrderCostsComponent } from '../../bag/costs/order-costs.component';
import { GroupOrdering } from '../../bag/group-order/group-ordering.service';
import { OrderFactsComponent } from '../../bag/order-facts/order-facts.component';
import { isServiceWare } from '../../bag/service-ware';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { ApplePayData, PaymentData } from '../../core/order/payment-data';
import { basketValidated } from '../../core/state/app-state/app-state.actions';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { ContactFieldsComponent } from '../../app/forms/contact/contact-fields.component';
import { contactForm } from '../../app/forms/contact/contact-form';
import { AvailabilityService } from '../../handoff/availability.service';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { OrderSubmission, Payment } from '../order-submission.service';
import { PaymentMethodsComponent } from '../payment/methods/payment-methods.component';
import { PaymentLines } from '../payment/payment-lines';
import { PhoneWalletComponent } from '../wallets/phone-wallet.component';
import { schemeOf, WalletPayment } from '../wallets/wallet-payment';
import { WebWalletComponent } from '../wallets/web-wallet.component';
import { DeliveryInstructionsComponent, dispatchForm } from './delivery-instructions.component';

const loadContactInfo = () =>
  import('../contact/custom-contact-info-modal.component').then(
    (file) => file.CustomContactInfoModalComponent,
  );

/** Who gets the order, how it is paid, and what it costs: then it is placed. */
@Component({
  selector: 'app-custom-checkout',
  templateUrl: './custom-checkout.component.html',
  styleUrl: './custom-checkout.component.scss',
  imports: [
    ContactFieldsComponent,
    CustomBasketCardComponent,
    DeliveryInstructionsComponent,
    Ga4EventDirective,
    IonContent,
    OrderCostsComponent,
    OrderFactsComponent,
    PaymentMethodsComponent,
    ReactiveFormsModule,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    PhoneWalletComponent,
    UsdPipe,
    WebWalletComponent,
  ],
  providers: [PaymentLines],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomCheckoutComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(StoreHandle);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly seoService = inject(SeoService);
  private readonly overlays = inject(OverlayService);
  private readonly accountService = inject(AccountService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly basketActions = inject(BasketActions);
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly contactActions = inject(ContactActions);
  private readonly selectors = inject(AppStateSelectors);
  protected readonly bagService = inject(BagService);
  private readonly windows = inject(SharedComponentService);
  private readonly oloOrderingService = inject(OloOrderingService);
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly paymentLines = inject(PaymentLines);
  protected readonly submission = inject(OrderSubmission);
  protected readonly groupOrdering = inject(GroupOrdering);

  protected readonly connected = inject(NetworkService).connected;
  protected readonly user = toSignal(this.selectors.authentication);
  private readonly held = toSignal(this.selectors.basket);
  /** What has been ordered stays in sight until the next page is there. */
  protected readonly basket = linkedSignal<Basket | undefined, Basket | undefined>({
    source: () => this.submission.basket() ?? this.held(),
    computation: (basket, shown) => (basket && !basket.isEmpty() ? basket : shown?.value),
  });
  /** Without utensils and the like. */
  protected readonly lines = computed(
    () => this.basket()?.products.filter((line) => !isServiceWare(line)) ?? [],
  );
  protected readonly vehicle = computed(() =>
    (this.basket()?.customfields ?? [])
      .filter(({ scope, value }) => scope?.includes('curbside') && value)
      .map(({ value }) => value)
      .join(' '),
  );

  private readonly paymentBlock = viewChild<ElementRef<HTMLElement>>('payment');

  protected readonly contactForm = contactForm();
  /** What users see of it; their form is in a window. */
  protected readonly contact = toSignal(this.contactForm.valueChanges, {
    initialValue: this.contactForm.value,
  });
  /** Why an order was refused, where no field says it; until the guest pays in another way. */
  protected readonly refusal = linkedSignal({
    source: this.paymentLines.lines,
    computation: (): string | undefined => undefined,
  });
  protected readonly dispatchForm = dispatchForm();
  /** Whether a guest wants to be offered an account afterwards. */
  protected readonly guestOptIn = new FormControl(true, { nonNullable: true });

  /** A wallet opens only once all else is settled. */
  protected readonly isComplete = toSignal(
    merge(this.contactForm.statusChanges, this.dispatchForm.statusChanges).pipe(
      map(() => this.contactForm.valid && this.dispatchForm.valid),
    ),
    { initialValue: false },
  );

  private entered = Promise.resolve();

  private readonly isOnTop = whileOnTop(() => {
    this.seoService.addSeoData(this.route);
    const reconnected = fromEvent(window, 'online').subscribe(() => void this.catchUp());
    return () => {
      reconnected.unsubscribe();
      this.store.dispatch(basketValidated(false));
      void this.groupOrdering.setLocked(false);
    };
  });

  constructor() {
    // It takes out what can't be had any more, also where a visit begins here.
    inject(AvailabilityService);
    const userId = computed(() => this.user()?.userguid);
    // Whoever signs in or out here has other cards and another name.
    effect(() => {
      userId();
      if (this.isOnTop()) untracked(() => (this.entered = this.enter()));
    });
  }

  private async enter(): Promise<void> {
    if (await this.submission.resume()) return;
    await this.load().catch((failure) => this.overlays.alertFailure(failure));
    this.leaveWithoutBag();
  }

  /** Goes on with what the lost connection has cut off: an order that was sent, or the ways to pay. */
  private async catchUp(): Promise<void> {
    if (await this.submission.resume()) return;
    if (this.paymentLines.progress() === 'failed') await this.paymentLines.load();
  }

  private async load(): Promise<void> {
    const { basket } = this.store.getValue().appState;
    if (!basket) return;
    const specialInstructions = basket.deliveryaddress?.specialinstructions ?? '';
    // Who signs in here has perhaps written some already.
    if (this.dispatchForm.pristine) this.dispatchForm.reset({ specialInstructions });
    await Promise.all([this.fillContact(), this.paymentLines.load(), this.checkBag()]);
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

  private async fillContact(): Promise<void> {
    const user = this.user();
    this.guestOptIn.setValue(!user && !this.environment.isKiosk);
    if (!user) return;
    const { payload } = await this.contactActions.getContactDetails();
    this.contactForm.setValue({
      firstName: user.firstname ?? '',
      lastName: user.lastname ?? '',
      email: user.emailaddress ?? '',
      phone: formatPhone(payload?.contactdetails),
    });
  }

  protected async logIn(): Promise<void> {
    this.localAppStateActions.setAuthenticationMode('login');
    await this.accountService.openGetStartedModal('checkout');
  }

  protected async openContactInfoModal(): Promise<void> {
    const edited = await this.overlays.show(
      loadContactInfo(),
      { formData: this.contactForm.getRawValue() },
      { cssClass: 'contact-info' },
    );
    if (!edited) return;
    this.contactForm.setValue(edited);
    this.setCheckoutFormStorage();
  }

  protected async submit(): Promise<void> {
    // Quick guests press before their name and cards are there.
    await this.localAppStateActions.covered(() => this.entered);
    if (!this.knowsGuest()) return;
    const missing = this.paymentLines.check();
    if (missing) {
      leadTo(missing);
      return;
    }
    await this.place(() => this.preparePayment());
  }

  private async place(prepare: () => Promise<Payment | undefined>): Promise<void> {
    this.refusal.set(undefined);
    const isPlaced = await this.submission.place(async () => {
      this.setCheckoutFormStorage();
      await this.saveInstructions();
      return prepare();
    });
    if (isPlaced) return;
    const refusal = this.submission.error();
    if (refusal) {
      const field = this.paymentLines.showRefusal(refusal);
      if (!field) this.refusal.set(refusal);
      leadTo(field ?? this.paymentBlock()?.nativeElement);
    }
    if (this.held()?.getOpening()) await this.windows.changeOrderTime();
    this.leaveWithoutBag();
  }

  /** The wallet has asked the guest for the whole sum; no other way to pay takes part. */
  protected async payByWallet({ wallet, card }: WalletPayment): Promise<void> {
    const basket = this.held();
    if (!basket || !this.knowsGuest()) return;
    const data = new ApplePayData({
      ...this.payer(),
      ...card,
      usertype: 'guest',
      authtoken: null,
      billingmethod: 'digitalwallet',
      billingschemeid: schemeOf(wallet, this.paymentLines.wallets())?.id,
    });
    const submit = () => this.oloOrderingService.makeBasketPayment(basket, data);
    await this.place(async () => {
      await this.checkoutActions.renewBasket();
      return { data, submit, method: wallet };
    });
  }

  /** Leads to the first thing that is missing or wrong of who gets the order, and where. */
  protected knowsGuest(): boolean {
    if (this.user() && this.contactForm.invalid) {
      void this.openContactInfoModal();
      return false;
    }
    const wrong = [this.contactForm, this.dispatchForm].find((form) => form.invalid);
    if (wrong) scrollToFirstInvalidControl(wrong, this.element);
    return !wrong;
  }

  private async preparePayment(): Promise<Payment | undefined> {
    const payment = await this.paymentLines.prepare();
    if ('missing' in payment) {
      leadTo(payment.missing);
      return undefined;
    }
    const { fields, submit, method, cardEntry } = payment;
    const data = new PaymentData({ ...this.payer(), ...fields });
    return { data, submit: submit && (() => submit(data)), method, cardEntry };
  }

  private payer() {
    const { firstName, lastName, email, phone } = this.contactForm.getRawValue();
    return {
      firstname: firstName,
      lastname: lastName,
      emailaddress: email.trim(),
      contactnumber: phone,
      guestoptin: this.guestOptIn.value,
    };
  }

  private async saveInstructions(): Promise<void> {
    const { deliveryaddress: address } = this.store.getValue().appState.basket ?? {};
    const specialinstructions = this.dispatchForm.getRawValue().specialInstructions.trim();
    if (!address || specialinstructions === (address.specialinstructions ?? '')) return;
    await this.basketSettings.setDeliveryInstructions(
      new DeliveryAddress({ ...address, id: 0, specialinstructions }),
    );
  }

  /** The confirmation page greets the guest by it, and offers an account. */
  private setCheckoutFormStorage(): void {
    const guestoptin = this.guestOptIn.value;
    const form = { ...this.contactForm.getRawValue(), save: false, guestoptin };
    writeStored('sessionStorage', 'checkoutForm', JSON.stringify(form));
  }
}

function leadTo(element: HTMLElement | undefined): void {
  scrollToMiddle(element);
  element?.focus({ preventScroll: true });
}
