/*
 * Extends the location card into a modal: the restaurant comes from the inherited `location`, and
 * the card's ordering and navigation hooks are overridden to go through `close`. The phone label
 * and pictures are computed from that restaurant, so they follow it when it changes. Nothing here
 * starts an order; the opener learns of that wish from the value passed to `close`.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { DirectionsDirective } from '../../shared/device/directions.directive';
import { phoneLabel } from '../../shared/forms/phone';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FavoriteLocationComponent } from '../card/favorite-location.component';
import { LocationCardComponent } from '../card/location-card.component';
import { CustomBasicLocationHoursAccordionComponent } from '../hours/custom-basic-location-hours-accordion.component';
import { CustomBasicLocationHoursTabsComponent } from '../hours/custom-basic-location-hours-tabs.component';
import { RestaurantFactsComponent } from '../restaurant-facts.component';
import { WaitTimeComponent } from '../wait-time/wait-time.component';

/** The details of a restaurant, in a modal over the finder. */
@Component({
  selector: 'app-custom-location-detail-drawer',
  templateUrl: './custom-location-detail-drawer.component.html',
  styleUrl: './custom-location-detail-drawer.component.scss',
  imports: [
    CustomBasicLocationHoursAccordionComponent,
    CustomBasicLocationHoursTabsComponent,
    DirectionsDirective,
    FavoriteLocationComponent,
    RestaurantFactsComponent,
    SvgIconComponent,
    TranslatePipe,
    WaitTimeComponent,
  ],
})
export class CustomLocationDetailDrawerComponent extends LocationCardComponent {
  /**
   * File names are appended to this value as they are, so a separating slash has to be part of it.
   */
  private readonly host = inject(ENVIRONMENT).s3LocationImages;

  /** Closes the modal. True means that the guest wants to order here. */
  readonly close = input.required<(ordersHere?: boolean) => void>();

  protected readonly telephone = computed(() => phoneLabel(this.location().telephone));
  protected readonly pictures = computed(() => {
    const { desktopImage, desktopImageAlt, mobileImage, mobileImageAlt } =
      this.location().cuvel ?? {};
    // `imageUrl()` returns undefined for empty names, so `??` reaches the bundled pictures. The
    // texts use `||` instead, because an empty desktop text must give way to the mobile one.
    return {
      desktop: this.imageUrl(desktopImage) ?? '/assets/images/location-details-img-desktop.png',
      mobile: this.imageUrl(mobileImage) ?? '/assets/images/location-details-img-mobile.png',
      alt: desktopImageAlt || mobileImageAlt || '',
    };
  });

  /** Returns the picture's URL. File names without a path are on the brand's image host. */
  private imageUrl(picture: string | null | undefined): string | undefined {
    if (!picture) return undefined;
    // A value such as `/assets/front.png` or one with a web scheme stays as it is, while
    // `front.png` and `photos/front.png` get the host in front.
    return /^(https?:)?\//.test(picture) ? picture : this.host + picture;
  }

  protected override startOrder(): void {
    this.close()(true);
  }

  /**
   * Without an argument, the opener doesn't take closing for a wish to order.
   */
  protected override beforeNavigation(): void {
    this.close()();
  }
}
