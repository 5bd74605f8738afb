import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';

/** Whether the navigation drawer is open and the navigation bar is there. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly navdrawerIsOpen = signal(false);
  private readonly isNavbarHidden = signal(false);

  readonly drawerOpen = this.navdrawerIsOpen.asReadonly();
  readonly navbarHidden = this.isNavbarHidden.asReadonly();

  constructor() {
    // Whatever the router does, the page below the drawer is about to change.
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe(() => this.toggleNavdrawer(false));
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
