import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationSkipped, NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';

/** Stores whether the navigation drawer is open and the navigation bar is visible. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly navdrawerIsOpen = signal(false);
  private readonly isNavbarHidden = signal(false);

  readonly drawerOpen = this.navdrawerIsOpen.asReadonly();
  readonly navbarHidden = this.isNavbarHidden.asReadonly();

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
