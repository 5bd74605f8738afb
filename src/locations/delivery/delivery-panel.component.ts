import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { Ga4EventDirective } from '../../app/events/ga4-event.directive';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { lazy } from '../../core/lazy';
import type { UserDeliveryAddress } from '../../core/order/delivery-address';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { translate } from '../../core/texts/translate';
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
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryPanelComponent {
  private readonly appStateSelectors = inject(AppStateSelectors);
  private readonly saved = toSignal(this.appStateSelectors.addresses);

  readonly problem = input<DeliveryProblem>();
  readonly deliverTo = output<UserDeliveryAddress>();
  readonly switchToPickup = output<void>();

  protected readonly authentication = toSignal(this.appStateSelectors.authentication);
  protected readonly marked = signal<UserDeliveryAddress | undefined>(undefined);
  protected readonly selectText = translate('Common.Labels.Select');
  /** Each door once. */
  protected readonly addresses = computed(() => {
    const addresses = (this.authentication() && this.saved()) || [];
    return addresses.filter(
      (one, index) => addresses.findIndex((other) => sameDoor(one, other)) === index,
    );
  });

  constructor() {
    const userDataActions = lazy(() =>
      import('../../api/store-actions/user-data-actions').then((file) => file.UserDataActions),
    );
    if (!this.authentication()) return;
    // Without them, the guest can still type an address.
    void userDataActions()
      .then((actions) => actions.getUserAddresses())
      .catch(() => undefined);
  }
}

function sameDoor(one: UserDeliveryAddress, other: UserDeliveryAddress): boolean {
  return one.streetaddress === other.streetaddress && one.building === other.building;
}
