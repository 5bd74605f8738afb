import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { getWaitTimeEstimate } from '../core/waitlist/wait-time';
import { isListed } from '../core/waitlist/waitlist-party';
import { Entry } from '../locations/entry.guards';
import { SharedLocationService } from '../locations/shared-location.service';
import { UtilitiesService } from '../shared/platform/utilities.service';

/** Where a party in line looks how it fares. */
const partyPage = () =>
  inject(UtilitiesService).canFollowParty() ? '/waitlist/info' : '/waitlist/confirm';

const hasParty = () => isListed(inject(StoreHandle).getValue().localAppState.waitlistDetails);

const lead = (address: string) => inject(Router).parseUrl(address);

/** Whoever waits goes to their party, whoever has chosen a restaurant to its form, all others choose one. */
export const WaitlistEntryGuard: CanActivateFn = async () => {
  if (hasParty()) return lead(partyPage());
  const entry = inject(Entry);
  if (entry.isStepBack()) return true;
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  if (selectedLocation && !selectedLocation.hasWaitlist()) return lead('/waitlist/change');
  if (selectedLocation) {
    const [form, others] = [lead('/waitlist/form'), lead('/waitlist/change')];
    const sharedLocationService = inject(SharedLocationService);
    if (await entry.isOpen(selectedLocation)) return form;
    void sharedLocationService.showLocationClosedModal();
    return others;
  }
  return entry.confirmFavorite(
    (restaurant) => {
      const { text, maxWait } = getWaitTimeEstimate(restaurant);
      const isLocationClosed = !restaurant.isOpenForBusiness();
      const okButtonText = 'Waitlist.get_in_line';
      return { okButtonText, waitTimeEstimate: text, maxWait, isLocationClosed };
    },
    {
      ok: () => entry.open('/waitlist/form'),
      change: () => entry.open('/waitlist/change'),
    },
    (restaurant) => restaurant.hasWaitlist(),
  );
};

/** The form is for new parties, and for those who come to change theirs. */
export const WaitlistFormGuard: CanActivateFn = () => {
  const isEditing = inject(Router).currentNavigation()?.extras.state?.['edit'] === true;
  if (hasParty()) return isEditing || lead(partyPage());
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  return !!selectedLocation?.hasWaitlist() || lead('/waitlist');
};

/** The pages of a party in line, each with the kind of app that it is for. */
export const WaitlistPartyGuard: CanActivateFn = ({ data }) => {
  if (!hasParty()) return lead('/waitlist');
  return inject(UtilitiesService).canFollowParty() === data['installed'] || lead('/waitlist');
};
