import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import type { UserDeliveryAddress } from '../../core/order/delivery-address';
import { setRedirect } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import { Ga4EventDirective } from '../../shared/events/ga4-event.directive';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FinderMessageComponent } from '../finder/finder-message.component';
import { CustomDeliveryAddressCardComponent } from './custom-delivery-address-card.component';

/** Why an address can't be used: parts of it are missing, or no restaurant delivers there. */
export type DeliveryProblem = 'incomplete' | 'unavailable';

/**
 * The delivery tab of the finder: the user's saved addresses, or what is wrong with the searched
 * one.
 */
@Component({
  selector: 'app-delivery-panel',
  templateUrl: './delivery-panel.component.html',
  styleUrl: './delivery-panel.component.scss',
  imports: [
    CustomDeliveryAddressCardComponent,
    FinderMessageComponent,
    Ga4EventDirective,
    RouterLink,
    TranslatePipe,
    TryAgainComponent,
  ],
})
export class DeliveryPanelComponent {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly eventStateActions = inject(EventStateActions);
  protected readonly environment = inject(ENVIRONMENT);
  private readonly userDataActions = lazy(() =>
    import('../../api/store-actions/user-data-actions').then((file) => file.UserDataActions),
  );

  readonly problem = input<DeliveryProblem>();
  readonly deliverTo = output<UserDeliveryAddress>();
  readonly switchToPickup = output<void>();

  protected readonly authentication = this.store.appState.authentication;
  protected readonly saved = this.store.appState.addresses;
  /** Depends on the user, because the panel stays alive below the sign-in pages. */
  protected readonly reading = resource({
    params: () => this.authentication()?.userguid,
    loader: async () => (await this.userDataActions()).getUserAddresses(),
  });
  protected readonly marked = signal<UserDeliveryAddress | undefined>(undefined);
  protected readonly selectText = translate('Common.Labels.Select');
  /** The saved addresses without duplicates. */
  protected readonly addresses = computed(() => {
    const addresses = (this.authentication() && this.saved()) || [];
    return addresses.filter(
      (one, index) => addresses.findIndex((other) => other.equals(one)) === index,
    );
  });

  protected chooseAddress(address: UserDeliveryAddress): void {
    this.eventStateActions.locationSearched({ term: 'delivery', orderType: 'delivery' });
    this.deliverTo.emit(address);
  }

  /** Makes sign-in return to the delivery tab instead of the pickup tab. */
  protected beginSignIn(mode: 'login' | 'signup'): void {
    this.localAppStateActions.setAuthenticationMode(mode);
    this.store.dispatch(setRedirect('/order/actions/delivery'));
  }
}
