import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { StoreHandle } from '../../../core/state/root-state';
import { escapeHtml } from '../../../core/texts/escape-html';
import { ordinal } from '../../../core/texts/ordinal';
import { translate } from '../../../core/texts/translate';
import { isOnWaitlist, WaitlistParty } from '../../../core/waitlist/waitlist-party';
import { SvgIconComponent } from '../../icon/svg-icon.component';
import { UtilitiesService } from '../../platform/utilities.service';
import { OrderDetails } from '../order-details';
import { CurrentOrderComponent } from '../current-order.component';
import { isProductPage } from '../tab';

/** Shows the current order, or the guest's place on a waitlist, above the pages on phones. */
@Component({
  selector: 'app-mobile-location-header',
  templateUrl: './mobile-location-header.component.html',
  styleUrl: './mobile-location-header.component.scss',
  imports: [RouterLink, SvgIconComponent, CurrentOrderComponent],
})
export class MobileLocationHeaderComponent {
  private readonly store = inject(StoreHandle);
  protected readonly orderDetails = inject(OrderDetails);
  private readonly authentication = this.store.appState.authentication;
  /** Only the installed app keeps the party's place on the waitlist up to date. */
  private readonly canFollowParty = inject(UtilitiesService).canFollowParty();
  private readonly waitlistDetails = this.store.localAppState.waitlistDetails;

  /** Hidden once the table is ready, and on product pages, where it would be in the way. */
  protected readonly party = computed(() => {
    const party = this.waitlistDetails();
    const isWaiting = isOnWaitlist(party) && party.status && party.status !== 'NOTIFIED';
    const onProduct = isProductPage(this.orderDetails.currentRoute());
    return isWaiting && !onProduct ? party : undefined;
  });

  protected waitText({ location, waitlist_position: position }: WaitlistParty): string {
    const name = escapeHtml(location?.name ?? '');
    return this.canFollowParty && this.authentication() && position
      ? translate('Waitlist.your_place_at', { place: ordinal(position), name })
      : translate('Waitlist.your_waitlist_at', { name });
  }
}
