import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { getWaitTimeEstimate } from '../core/waitlist/wait-time';
import { isListed } from '../core/waitlist/waitlist-party';
import { Entry } from '../locations/entry.guards';
import { SharedLocationService } from '../locations/shared-location.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { SelectedWaitlist } from './selected-waitlist';

/** Where a party in line looks how it fares. */
const partyPage = () =>
  inject(UtilitiesService).canFollowParty() ? '/waitlist/info' : '/waitlist/confirm';

const hasParty = () => isListed(inject(StoreHandle).getValue().localAppState.waitlistDetails);

const lead = (address: string) => inject(Router).parseUrl(address);

/** Whoever waits goes to their party, whoever has chosen a restaurant to its form, all others choose one. */
export const WaitlistEntryGuard: CanActivateFn = async () => {
  const entry = inject(Entry);
  if (entry.isStepBack()) return true;
  if (hasParty()) return lead(partyPage());
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  if (selectedLocation && !selectedLocation.hasWaitlist()) return lead('/waitlist/change');
  const line = inject(SelectedWaitlist);
  if (selectedLocation) {
    const [form, others] = [lead('/waitlist/form'), lead('/waitlist/change')];
    const sharedLocationService = inject(SharedLocationService);
    // Without an answer, the form goes on asking.
    if ((await entry.isOpen(selectedLocation)) !== false) {
      await line.choose(selectedLocation);
      return form;
    }
    void sharedLocationService.showLocationClosedModal();
    return others;
  }
  return entry.confirmFavorite(
    (restaurant) => {
      const { text, maxWait } = getWaitTimeEstimate(restaurant);
      const isLocationClosed = restaurant.isOpenForBusiness() === false;
      const okButtonText = 'Waitlist.get_in_line';
      return { okButtonText, waitTimeEstimate: text, maxWait, isLocationClosed };
    },
    {
      ok: async (restaurant) => {
        if (await line.choose(restaurant)) entry.open('/waitlist/form');
      },
      change: () => entry.open('/waitlist/change'),
    },
    (restaurant) => restaurant.hasWaitlist(),
  );
};

/** The form is for new parties, and for those who come to change theirs. */
export const WaitlistFormGuard: CanActivateFn = () => {
  const isEditing = inject(Router).currentNavigation()?.extras.state?.['edit'] === true;
  if (hasParty()) return isEditing || lead(partyPage());
  return !!inject(SelectedWaitlist).restaurant()?.hasWaitlist() || lead('/waitlist');
};

/** The pages of a party in line, each with the kind of app that it is for. */
export const WaitlistPartyGuard: CanActivateFn = ({ data }) => {
  if (!hasParty()) return lead('/waitlist');
  return inject(UtilitiesService).canFollowParty() === data['installed'] || lead('/waitlist');
};
