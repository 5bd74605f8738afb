import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationSkipped, NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { StoreHandle } from '../../core/state/root-state';
import { isOnWaitlist } from '../../core/waitlist/waitlist-party';
import { UtilitiesService } from '../platform/utilities.service';

/** The state that the parts of the navigation share. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly navdrawerIsOpen = signal(false);
  private readonly isNavbarHidden = signal(false);

  readonly drawerOpen = this.navdrawerIsOpen.asReadonly();
  readonly navbarHidden = this.isNavbarHidden.asReadonly();

  private readonly party = inject(StoreHandle).localAppState.waitlistDetails;
  /** The page that shows the status of a party. */
  readonly partyPage = inject(UtilitiesService).canFollowParty()
    ? '/waitlist/info'
    : '/waitlist/confirm';
  /**
   * The target of all links to the waitlist. For guests in line, it's the page of their party. They
   * can go back to the list of restaurants, where a link to `/waitlist`, its own URL, does nothing.
   */
  readonly waitlistPage = computed(() =>
    isOnWaitlist(this.party()) ? this.partyPage : '/waitlist',
  );

  constructor() {
    // Every navigation closes the drawer. A step back is left out, because it already closes the
    // drawer instead of the page.
    const leaves = inject(Router).events.pipe(
      filter((event) =>
        event instanceof NavigationStart
          ? event.navigationTrigger !== 'popstate'
          : event instanceof NavigationSkipped,
      ),
    );
    leaves.pipe(takeUntilDestroyed()).subscribe(() => this.toggleNavdrawer(false));
  }

  toggleNavdrawer(open: boolean): void {
    this.navdrawerIsOpen.set(open);
  }

  hideNavBar(): void {
    this.isNavbarHidden.set(true);
  }

  showNavBar(): void {
    this.isNavbarHidden.set(false);
  }
}
