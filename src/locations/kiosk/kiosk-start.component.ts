/*
 * Shows one full-page button that hands over to `FinderService`, and manages the navigation bar
 * and an hourly renewal around it. Both are set up in the callback given to `whileOnTop`, and the
 * function it returns undoes them.
 */
import { Component, inject } from '@angular/core';
import { KioskVisit } from '../../shared/kiosk/kiosk-visit';
import { NavigationService } from '../../shared/shell/navigation.service';
import { whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FinderService } from '../finder.service';

/**
 * In milliseconds: 60 × 60 × 1000.
 */
const hour = 3_600_000;

/** The start page of a kiosk. A tap anywhere opens the restaurant's menu. */
@Component({
  selector: 'app-kiosk-start',
  template: `
    <button type="button" (click)="finderService.startAtKiosk()">
      <span class="food"></span>
      <span class="words">
        <svg viewBox="0 0 120 64" aria-hidden="true"><use href="#logo" /></svg>
        <strong class="h2">{{ 'Dashboard.made_to_order' | translate }}</strong>
        <span class="btn--primary">{{ 'Kiosk.touch_to_order' | translate }}</span>
      </span>
    </button>
  `,
  styleUrl: './kiosk-start.component.scss',
  imports: [TranslatePipe],
})
export class KioskStartComponent {
  private readonly visit = inject(KioskVisit);
  private readonly navigation = inject(NavigationService);
  protected readonly finderService = inject(FinderService);

  constructor() {
    whileOnTop(() => {
      this.navigation.hideNavBar();
      // Restarts an idle app every hour, to get the latest menu and release.
      const renewal = setTimeout(() => void this.visit.end(), hour);
      // Without clearing the timer, a guest who started to order 50 minutes into the hour would
      // have the visit ended 10 minutes later.
      return () => {
        clearTimeout(renewal);
        this.navigation.showNavBar();
      };
    });
  }
}
