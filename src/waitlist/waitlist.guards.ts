import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { getWaitTimeEstimate } from '../core/waitlist/wait-time';
import { isListed, isOnWaitlist } from '../core/waitlist/waitlist-party';
import { EntryPrompt } from '../locations/entry.guards';
import { SharedLocationService } from '../locations/shared-location.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { NavigationService } from '../shared/shell/navigation.service';
import { SelectedWaitlist } from './selected-waitlist';

const hasParty = () => isListed(inject(StoreHandle).getValue().localAppState.waitlistDetails);

const redirectTo = (address: string) => inject(Router).parseUrl(address);

/**
 * Opens the party of a guest who has one, and the form for a selected restaurant. Other guests
 * choose a restaurant.
 */
export const WaitlistEntryGuard: CanActivateFn = async () => {
  const entry = inject(EntryPrompt);
  if (entry.isStepBack()) return true;
  const { appState, localAppState } = inject(StoreHandle).getValue();
  // `isOnWaitlist()` leaves out the party of an earlier visit, which `choose()` replaces.
  if (isOnWaitlist(localAppState.waitlistDetails))
    return redirectTo(inject(NavigationService).partyPage);
  const { selectedLocation } = appState;
  if (selectedLocation && !selectedLocation.hasWaitlist()) return redirectTo('/waitlist/change');
  const selectedWaitlist = inject(SelectedWaitlist);
  if (selectedLocation) {
    const [form, others] = [redirectTo('/waitlist/form'), redirectTo('/waitlist/change')];
    const sharedLocationService = inject(SharedLocationService);
    // If the request fails, open the form: it loads the restaurant too.
    if ((await entry.isOpen(selectedLocation)) !== false) {
      await selectedWaitlist.choose(selectedLocation);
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
        if (await selectedWaitlist.choose(restaurant)) entry.open('/waitlist/form');
      },
      change: () => entry.open('/waitlist/change'),
    },
    (restaurant) => restaurant.hasWaitlist(),
  );
};

/** Opens the form for new parties, and for existing ones only to change them. */
export const WaitlistFormGuard: CanActivateFn = () => {
  const isEditing = inject(Router).currentNavigation()?.extras.state?.['edit'] === true;
  if (hasParty()) return isEditing || redirectTo(inject(NavigationService).partyPage);
  return !!inject(SelectedWaitlist).restaurant()?.hasWaitlist() || redirectTo('/waitlist');
};

/**
 * Opens the status pages for guests with a party, each only in the installed app or only in
 * browsers.
 */
export const WaitlistPartyGuard: CanActivateFn = ({ data }) => {
  if (!hasParty()) {
    // Android's back button would open the waitlist on top, and then lead back to the form.
    const isStepBack = data['installed'] && inject(EntryPrompt).isStepBack();
    return redirectTo(isStepBack ? '/home' : '/waitlist');
  }
  return inject(UtilitiesService).canFollowParty() === data['installed'] || redirectTo('/waitlist');
};
