import { Component, computed, inject } from '@angular/core';
import { StoreHandle } from '../../core/state/root-state';
import { Ga4EventDirective } from '../../shared/events/ga4-event.directive';
import { MarketingSite } from '../../shared/shell/marketing-site';
import { MarketingSiteLinkDirective } from '../../shared/shell/marketing-site-link.directive';
import { navigationClick } from '../../shared/shell/navigation-links';
import { restaurantDisclaimer } from '../../shared/texts/restaurant-disclaimer';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** The restaurant's allergen disclaimer, with a link to more information. */
@Component({
  selector: 'app-allergen-note',
  template: `
    @if (disclaimer(); as disclaimer) {
      <p class="p2">
        {{ disclaimer }}
        <a
          marketingSiteLink="nutrition-and-allergens"
          target="_blank"
          rel="noopener"
          [ga4Event]="clickEvent()"
          >{{ 'Menu.view_info' | translate }}</a
        >
      </p>
    }
  `,
  styles: `
    p {
      padding: var(--space-md) var(--space-standard);
      text-align: center;
    }

    a {
      display: inline-block;
    }
  `,
  imports: [Ga4EventDirective, MarketingSiteLinkDirective, TranslatePipe],
})
export class AllergenNoteComponent {
  private readonly marketingSite = inject(MarketingSite);

  protected readonly clickEvent = computed(() => {
    const address = this.marketingSite.linkTo('nutrition-and-allergens');
    return navigationClick('footer', 'view more information', address);
  });

  private readonly restaurant = inject(StoreHandle).appState.selectedLocation;
  protected readonly disclaimer = restaurantDisclaimer('Allergen', () => this.restaurant()?.id);
}
