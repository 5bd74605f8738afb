import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { PlacedOrderActions } from '../../api/store-actions/placed-order-actions';
import { OrderCostsComponent } from '../../bag/order-costs.component';
import { LoggerService } from '../../core/logger/logger.service';
import { visibleOrder } from '../../core/order/visible-order';
import { confirmationPageViewed } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { AccountService } from '../../shared/account/account.service';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { scrollToTop } from '../../shared/animation/reduced-motion';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import type { CheckoutContact } from '../../shared/forms/contact/contact-form';
import { FormDrafts } from '../../shared/forms/form-drafts';
import { toPlainName } from '../../shared/forms/name-field.directive';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { refreshWhileVisible } from '../../shared/shell/refresh-while-visible';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { orderFoodLines } from '../order-lines';
import { canBeChanged, isActive, isFinished } from '../order-status';
import { OrderService } from '../order.service';
import { OrderPlaceComponent } from '../place/order-place.component';
import { ReviewService } from '../review/review.service';
import { contactOf } from './order-contact';
import { ReadyTimeComponent } from './ready-time.component';

const logger = new LoggerService('ConfirmationPage');

// Milliseconds before asking for an account or a review.
const untilSignUp = 2000;
const untilReview = 3500;
/** Minutes after which an order's status can have changed. */
const statusUpdateAfter = 5;

/** Confirms the last order. Shows saved data first, then refreshes it from the server. */
@Component({
  selector: 'app-custom-confirmation-page',
  templateUrl: './custom-confirmation-page.component.html',
  styleUrl: './custom-confirmation-page.component.scss',
  imports: [
    CustomFooterComponent,
    AnimationComponent,
    CustomBasketCardComponent,
    IonContent,
    OrderCostsComponent,
    OrderPlaceComponent,
    ReadyTimeComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    TryAgainComponent,
  ],
})
export class CustomConfirmationPageComponent {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly accountService = inject(AccountService);
  private readonly placedOrders = inject(PlacedOrderActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly reviewService = inject(ReviewService);
  protected readonly orderService = inject(OrderService);
  protected readonly isOwnDevice = inject(UtilitiesService).isPersonalDevice();

  private readonly user = this.store.appState.authentication;
  protected readonly lastOrder = computed(() =>
    visibleOrder(this.store.appState.lastSessionOrder(), this.user()),
  );
  private readonly drafts = inject(FormDrafts);
  private readonly contact = computed(
    () => contactOf(this.lastOrder()) ?? this.drafts.read<CheckoutContact>('checkoutForm') ?? {},
  );

  private readonly wantsAccount = computed(() => {
    const { guestoptin, phone } = this.contact();
    return !!guestoptin && !!phone && !this.user();
  });

  private readonly facts = viewChild<ElementRef<HTMLElement>>('facts');
  protected readonly order = computed(() => this.lastOrder()?.orderResponse);
  protected readonly isPlaced = computed(() => {
    const order = this.order();
    return !!order && order.status !== 'Canceled';
  });
  protected readonly isOrderActive = computed(() => {
    const order = this.order();
    return !!order && isActive(order);
  });

  protected readonly isRefreshing = signal(false);
  private readonly hasRefreshFailed = signal(false);
  /** Whether the shown status may be outdated. A new order has no updates yet. */
  protected readonly isOld = computed(() => {
    const order = this.order();
    const soon = order?.timeplaced?.add(statusUpdateAfter, 'minute');
    return this.hasRefreshFailed() && !soon?.isAfter(order?.getCurrentTime());
  });

  protected readonly lines = computed(() => orderFoodLines(this.order()));
  protected readonly name = computed(() => {
    const { firstName } = this.contact();
    const accountName = this.user()?.firstname;
    // Checkout removes the accents of the account's name.
    const isOwnName = !firstName || firstName === toPlainName(accountName ?? '').trim();
    return isOwnName ? accountName : firstName;
  });
  protected readonly canCancel = computed(() => {
    const order = this.order();
    return !!order && canBeChanged(order);
  });

  protected readonly isOnTop = whileOnTop(() => {
    const later = setTimeout(
      () => void this.followUp(),
      this.wantsAccount() ? untilSignUp : untilReview,
    );
    return () => {
      clearTimeout(later);
      this.forgetGroupOrder();
    };
  });

  constructor() {
    describePage();
    // The restaurant may cancel the order, and curbside guests can check in when it is almost
    // ready.
    refreshWhileVisible(() => void this.refreshOrder());
    // Leave the page when the user signs out.
    effectOnTop(() => {
      if (!this.order()) void this.router.navigateByUrl('/', { replaceUrl: true });
    });
  }

  /** Refreshes the order. If that fails, the page keeps the saved one. */
  protected async refreshOrder(): Promise<void> {
    const order = this.order();
    if (!order || isFinished(order)) return;
    this.isRefreshing.set(true);
    try {
      await this.placedOrders.refreshOrder(order);
      this.hasRefreshFailed.set(false);
    } catch (failure) {
      logger.warn('not refreshed: ', failure);
      this.hasRefreshFailed.set(true);
    } finally {
      this.isRefreshing.set(false);
    }
  }

  /** Offers an account to guests who wanted one, and asks for a review. Once for each order. */
  private async followUp(): Promise<void> {
    if (!this.order() || this.isLeaving()) return;
    if (this.store.getValue().appState.confirmationPageViewed) return;
    this.store.dispatch(confirmationPageViewed(true));
    if (this.wantsAccount()) {
      // On a phone, the modal leaves the upper half free for the order's facts.
      scrollToTop(this.facts()?.nativeElement);
      const { phone, firstName, lastName, email } = this.contact();
      await this.accountService.offerSignup('order confirmation', phone!, {
        firstName,
        lastName,
        email,
        location: this.order()?.restaurant ?? undefined,
      });
    }
    if (this.isOnTop() && !this.isLeaving()) await this.reviewService.initReviewProcess();
  }

  /** Whether the next page is loading, which takes a while on a slow connection. */
  private isLeaving(): boolean {
    return !!this.router.currentNavigation();
  }

  /** Clears the group order if its basket became this order. */
  private forgetGroupOrder(): void {
    const { appState, localAppState } = this.store.getValue();
    const { basket } = localAppState.groupOrder ?? {};
    if (basket && basket.id === appState.lastSessionOrder?.basket?.id) {
      this.localAppStateActions.clearGroupOrder();
    }
  }
}
