import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
  resource,
  signal,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import type { UserDeliveryAddress } from '../../core/order/delivery-address';
import { setRedirect } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import { Ga4EventDirective } from '../../shared/events/ga4-event.directive';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FinderMessageComponent } from '../finder/finder-message.component';
import { CustomDeliveryAddressCardComponent } from './custom-delivery-address-card.component';

/** Why food cannot be brought to an address. */
export type DeliveryProblem = 'incomplete' | 'unavailable';

/** Where to bring the food: a user's addresses, or a word about the one that was searched. */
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryPanelComponent {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  protected readonly environment = inject(ENVIRONMENT);
  private readonly userDataActions = lazy(() =>
    import('../../api/store-actions/user-data-actions').then((file) => file.UserDataActions),
  );

  readonly problem = input<DeliveryProblem>();
  readonly deliverTo = output<UserDeliveryAddress>();
  readonly switchToPickup = output<void>();

  protected readonly authentication = this.store.appState.authentication;
  protected readonly saved = this.store.appState.addresses;
  /** The panel waits under the sign-in pages for the guest to come back. */
  protected readonly reading = resource({
    params: () => this.authentication()?.userguid,
    loader: async () => (await this.userDataActions()).getUserAddresses(),
  });
  protected readonly marked = signal<UserDeliveryAddress | undefined>(undefined);
  protected readonly selectText = translate('Common.Labels.Select');
  /** Each door once. */
  protected readonly addresses = computed(() => {
    const addresses = (this.authentication() && this.saved()) || [];
    return addresses.filter(
      (one, index) => addresses.findIndex((other) => other.equals(one)) === index,
    );
  });

  /** The guest comes back here, not to the tab for pickup. */
  protected beginSignIn(mode: 'login' | 'signup'): void {
    this.localAppStateActions.setAuthenticationMode(mode);
    this.store.dispatch(setRedirect('/order/actions/delivery'));
  }
}
