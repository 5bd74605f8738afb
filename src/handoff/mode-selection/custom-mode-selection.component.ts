/*
 * Leads the guest through up to two steps, handoff mode and order time, and reports the outcome
 * through the close callback: true once everything is saved, false if there is nothing left to
 * save here. Both steps end in continue(), which saves the handoff mode itself but leaves the time
 * to the child component. The chosen mode lives in a signal of its own until it is saved, so the
 * basket in the store stays the record of what was accepted. The finder takes over when the
 * restaurant has to change.
 */
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { readFailure } from '../../api/failure';
import { BasketSettingsActions } from '../../api/store-actions/basket-settings-actions';
import { HandoffMode, handoffFactsOf } from '../../core/basket/handoff-mode';
import { ENVIRONMENT } from '../../core/config/environment';
import { setRedirect } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { slideDirection } from '../../shared/animation/slide-direction';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { AvailabilityService } from '../availability.service';
import { CustomHandoffSelectionComponent } from '../handoff-selection/custom-handoff-selection.component';
import { CustomTimeSelectionComponent } from '../time-selection/custom-time-selection.component';
import { OrderSummaryComponent } from './order-summary.component';

/** The modal that asks for the handoff mode, then for the order time. */
@Component({
  selector: 'app-custom-mode-selection',
  templateUrl: './custom-mode-selection.component.html',
  styleUrl: './custom-mode-selection.component.scss',
  imports: [
    CustomHandoffSelectionComponent,
    CustomTimeSelectionComponent,
    GenericModalComponent,
    OrderSummaryComponent,
    TranslatePipe,
  ],
})
export class CustomModeSelectionComponent {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly availability = inject(AvailabilityService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly timeSelectionAtCheckout = inject(ENVIRONMENT).timeSelectionAtCheckout;

  readonly currentMode = input<'handoff' | 'time'>('time');
  readonly errMessage = input<string | null>(null);
  readonly hideHandOffSelection = input<boolean>();
  readonly suggestedHandoff = input<HandoffMode>();
  readonly showCloseBtn = input(true);
  readonly showBackBtn = input(true);
  readonly showChangeLink = input(false);
  /** True if the guest is only changing the time of the current order. */
  readonly insideStandaloneModal = input(false);
  readonly groupOrderChecked = input(false);
  readonly thenCheckout = input(false);
  readonly close = input.required<(saved?: boolean) => void>();

  protected readonly basket = this.store.appState.basket;
  /** Not saved in the basket yet. A refresh of the basket must not reset it. */
  protected readonly chosenHandoff = signal<HandoffMode | undefined>(undefined);
  /**
   * The guest's own choice comes first, then the opener's suggestion, then what the basket has.
   */
  protected readonly selectedHandoff = computed(
    () => this.chosenHandoff() ?? this.suggestedHandoff() ?? this.basket()?.deliverymode,
  );
  private readonly busy = signal(false);
  protected readonly failure = signal('');
  /**
   * Undefined while no time selection is on screen. In the time step this keeps the guest from
   * continuing.
   */
  private readonly timeSelection = viewChild(CustomTimeSelectionComponent);

  private readonly canChooseRestaurant = inject(UtilitiesService).canChooseRestaurant();
  /**
   * An explicit false from the opener shows the handoff step on any page; the address decides only
   * if the input is undefined. It is no signal, so a later navigation alone does not update this.
   */
  private readonly asksOnlyTime = computed(
    () => !this.canChooseRestaurant || (this.hideHandOffSelection() ?? hasHandoff(this.router.url)),
  );
  /**
   * Can be set by the steps, but starts over when one of the inputs it is computed from changes.
   */
  protected readonly mode = linkedSignal(() => (this.asksOnlyTime() ? 'time' : this.currentMode()));
  protected readonly slide = slideDirection(this.mode, ['handoff', 'time']);
  protected readonly canGoBack = computed(
    () => this.mode() === 'time' && this.showBackBtn() && !this.asksOnlyTime(),
  );
  /** False for checkout, because it locks a group order before friends can join. */
  protected readonly offersGroupOrder = computed(
    () => !this.thenCheckout() && this.router.url !== '/order/checkout',
  );
  protected readonly title = computed(() => {
    if (this.mode() === 'handoff') return 'Order.select_order_type';
    return this.insideStandaloneModal() ? 'Order.change_order_time' : 'Order.order_time';
  });
  protected readonly canContinue = computed(
    () => !this.busy() && (this.mode() === 'handoff' || !!this.timeSelection()?.isValid()),
  );

  constructor() {
    // If the bag expires in the meantime, there is nothing left to choose.
    effect(() => {
      // Untracked, so that signals read inside the callback do not make this effect run again.
      if (!this.basket()) untracked(() => this.close()(false));
    });
  }

  protected async continue(): Promise<void> {
    // A second press can arrive before the button is shown as disabled, and would save twice.
    if (this.busy()) return;
    this.busy.set(true);
    this.failure.set('');
    try {
      // The handoff step decides for itself whether to close. The time step closes only if the
      // child reports success; otherwise the modal stays open for another try.
      if (this.mode() === 'handoff') await this.setHandoffInBasket();
      else if (await this.timeSelection()?.saveTimeChange()) this.close()(true);
    } catch (failure) {
      this.failure.set(readFailure(failure).message);
    } finally {
      this.busy.set(false);
    }
  }

  private async setHandoffInBasket(): Promise<void> {
    const [basket, wanted] = [this.basket(), this.selectedHandoff()];
    if (!basket || !wanted) return;
    // A change between two kinds of delivery does not need the finder and is saved below.
    if (handoffFactsOf(wanted).isDelivery && !basket.isDelivery()) return this.openDeliveryFinder();
    const save = () => this.basketSettings.setDeliveryMode(wanted);
    const change = () => this.availability.changeOrder({ deliverymode: wanted }, save);
    // An unchanged mode needs no request. If the change does not go through, the guest's choice is
    // dropped, so the selection falls back to the suggestion or the basket. Errors are left to
    // continue(), which shows them.
    if (wanted !== basket.deliverymode && !(await this.busyScreen.showDuring(change))) {
      this.chosenHandoff.set(undefined);
      return;
    }
    if (this.timeSelectionAtCheckout) this.close()(true);
    else this.mode.set('time');
  }

  /** Opens the finder, because the address decides which restaurant delivers. */
  private openDeliveryFinder(): void {
    this.store.dispatch(setRedirect('/order/actions/delivery'));
    this.openFinder('delivery');
  }

  protected changeLocation(): void {
    // Goes by the saved basket, not by a choice that has not been saved yet.
    this.openFinder(this.basket()?.isDelivery() ? 'delivery' : 'pickup');
  }

  private openFinder(finder: 'pickup' | 'delivery'): void {
    // Closes before navigating, so the modal does not stay open over the finder.
    this.close()(false);
    void this.router.navigate(['/order/actions', finder]);
  }
}

/**
 * Returns whether the guest has already chosen pickup or delivery when they come to this page. These
 * are the finder, the bag and, in the phone app, the menu.
 */
function hasHandoff(url: string): boolean {
  // Leaves out the query and the fragment, so "/order/my-bag?a=1" gives "order" and "my-bag".
  // "order" counts anywhere in the path, "location" only at its end.
  const segments = url.split(/[?#]/)[0]!.split('/');
  return segments.includes('order') || segments.at(-1) === 'location';
}
