import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  EnvironmentInjector,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isRejection, readFailure } from '../../api/failure';
import { DiscountActions } from '../../api/store-actions/discount-actions';
import { InFlightCalls } from '../../api/store-actions/in-flight-calls';
import { ENVIRONMENT } from '../../core/config/environment';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { LOGGED_OUT } from '../../shared/account/logged-out';
import { scrollToMiddle } from '../../shared/animation/reduced-motion';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { BagChanges } from '../bag-changes';

/** The field for a promo code, and the code that is applied. */
@Component({
  selector: 'app-custom-promos-rewards',
  templateUrl: './custom-promos-rewards.component.html',
  styleUrl: './custom-promos-rewards.component.scss',
  imports: [TranslatePipe],
})
export class CustomPromosRewardsComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Also works after the guest has left the page. */
  private readonly injector = inject(EnvironmentInjector);
  private readonly environment = inject(ENVIRONMENT);
  private readonly discountActions = inject(DiscountActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly changes = inject(BagChanges);
  private readonly basket = inject(StoreHandle).appState.basket;

  /** The applied code belongs to a personal offer. */
  readonly isOfferApplied = input(false);

  protected readonly applied = computed(() => this.basket()?.coupon?.couponcode);
  /** A reward excludes promo codes, unless the brand combines them. */
  protected readonly takesCode = computed(
    () => this.environment.canCombineCouponsWithRewards || !this.basket()?.appliedrewards?.length,
  );
  protected readonly busy = signal(false);

  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  /** Disappears with the field, which an applied offer or reward replaces. */
  protected readonly promoError = linkedSignal({
    source: this.field,
    computation: (): string | undefined => undefined,
  });
  private readonly inFlightCalls = new InFlightCalls();
  /** The last code that the platform rejected, with the subtotal of that moment. */
  private rejected?: { code: string; subtotal?: number };

  constructor() {
    // Checkout applies a typed code, so the next person must not inherit it.
    inject(LOGGED_OUT)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        const field = this.field();
        if (field) field.nativeElement.value = '';
        this.promoError.set(undefined);
        this.rejected = undefined;
      });
  }

  protected async applyPromoCode(event: Event): Promise<void> {
    event.preventDefault();
    const code = this.typedCode();
    if (code) return this.apply(code);
    const opensModal = this.environment.alertCouponError;
    const missing = opensModal ? 'Error.enter_coupon_code' : 'Error.please_enter_coupon_code';
    this.showCodeError(code, translate(missing));
  }

  /**
   * Applies a typed code before checkout. Returns false if it was rejected and the guest should
   * read why. The second time, the same code doesn't stop them, unless the subtotal has changed:
   * some codes need a minimum.
   */
  async applyTyped(): Promise<boolean> {
    const code = this.typedCode();
    const { rejected } = this;
    const wasRejected = rejected?.code === code && rejected.subtotal === this.basket()?.subtotal;
    if (!code || wasRejected) return true;
    await this.apply(code);
    return !!this.applied();
  }

  private typedCode(): string {
    return this.field()?.nativeElement.value ?? '';
  }

  private apply(code: string): Promise<void> {
    this.promoError.set(undefined);
    const apply = async () => {
      await this.changes.waitUntilDone();
      try {
        await this.discountActions.applyCoupon(code);
      } catch (failure) {
        if (isRejection(failure)) this.rejected = { code, subtotal: this.basket()?.subtotal };
        this.showCodeError(code, readFailure(failure).message);
        return;
      }
      this.eventStateActions.discountAdded({
        discount_event: 'promo_applied',
        discount_name: this.applied(),
        discount_amount: this.basket()?.coupondiscount,
        discount_code: this.applied(),
      });
    };
    return this.inFlightCalls.share([code], () => this.whileBusy(apply));
  }

  /** Shows the code until the platform has removed it. */
  protected async removeCoupon(): Promise<void> {
    if (this.busy()) return;
    const [code, amount] = [this.applied(), this.basket()?.coupondiscount];
    try {
      await this.whileBusy(() => this.discountActions.removeCoupon());
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.RemoveDiscount,
      details: {
        discount_event: 'promo_removed',
        discount_name: code,
        discount_amount: amount,
        discount_code: code,
      },
    });
  }

  private showCodeError(code: string, message: string): void {
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.DiscountError,
      details: { error_message: message, discount_code: code, discount_name: code },
    });
    if (this.environment.alertCouponError) {
      void this.overlays.confirm({ title: 'Error.title', description: escapeHtml(message) });
    } else {
      this.promoError.set(message);
      // On a phone, the page's button may cover the message below the field.
      scrollToMiddle(this.field()?.nativeElement);
    }
  }

  private async whileBusy(change: () => Promise<void>): Promise<void> {
    if (this.busy()) return;
    const hasKeyboardFocus = !!this.element.querySelector(':focus-visible');
    this.busy.set(true);
    try {
      await this.changes.during(change());
    } finally {
      this.busy.set(false);
      if (hasKeyboardFocus) afterNextRender(() => this.restoreFocus(), { injector: this.injector });
    }
  }

  /** Moves a focus that was lost because its field was replaced or its button disabled. */
  private restoreFocus(): void {
    if (document.activeElement !== document.body) return;
    this.element.querySelector('input')?.focus({ preventScroll: true });
  }
}
