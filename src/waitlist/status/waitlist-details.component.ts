/*
 * Prepares the held party for display and decides whether the guest may edit it. The values are
 * computed from one filtered signal, so a party that is no longer listed counts as no party in
 * each of them.
 */
import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { StoreHandle } from '../../core/state/root-state';
import { quotedWaitTime } from '../../core/waitlist/wait-time';
import { isListed, WaitlistStatus } from '../../core/waitlist/waitlist-party';
import { DirectionsDirective } from '../../shared/device/directions.directive';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { PartyActions } from '../party-actions';
import { specialRequests } from '../special-requests';

/** The details of the party, with actions to change it or to leave the waitlist. */
@Component({
  selector: 'app-waitlist-details',
  templateUrl: './waitlist-details.component.html',
  styleUrl: './waitlist-details.component.scss',
  imports: [DirectionsDirective, RouterLink, SvgIconComponent, TranslatePipe],
})
export class WaitlistDetailsComponent {
  private readonly held = inject(StoreHandle).localAppState.waitlistDetails;
  private readonly canFollowParty = inject(UtilitiesService).canFollowParty();

  protected readonly partyActions = inject(PartyActions);
  /**
   * The state can still hold details of a party that has left the waitlist. Hiding them here
   * empties the requests and turns off editing, without a check in each signal below.
   */
  protected readonly party = computed(() => {
    const party = this.held();
    return isListed(party) ? party : undefined;
  });
  protected readonly quoted = computed(() => quotedWaitTime(this.party()?.wait_max));
  /**
   * Includes requests that the restaurant added and guests can't choose, which get a default icon.
   */
  protected readonly requests = computed(() =>
    (this.party()?.custom_fields?.special_request ?? []).map((text) => ({
      text,
      icon: specialRequests.find(({ stored }) => stored === text)?.icon ?? '24-info',
    })),
  );
  /**
   * Editing ends as soon as the status is no longer Waiting, for example once the table is ready,
   * and isn't offered where the party can't be followed.
   */
  protected readonly canEdit = computed(
    () => this.canFollowParty && this.party()?.status === WaitlistStatus.Waiting,
  );
}
