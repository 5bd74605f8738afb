/*
 * Draws restaurants as pins and keeps the map in step with signals. `draw` creates the map after
 * the first render and stores it in a signal, which makes the waiting effects run again with a map
 * to act on. Separate effects then replace the pins, move the view and update the highlighted pin,
 * so that a changed label doesn't also move the map. In the other direction, a tap on a pin goes
 * to `SharedLocationService` and to the parent.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Environment } from '../../core/config/environment.type';
import { LoggerService } from '../../core/logger/logger.service';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { getWaitTimeEstimate } from '../../core/waitlist/wait-time';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { DevicePosition } from '../device-position.service';
import { areaOf } from '../finder-area';
import { SharedLocationService } from '../shared-location.service';
import { RadarProviderService } from './radar-provider.service';
import type { MapPin, RestaurantMap } from './restaurant-map';

const logger = new LoggerService('FinderMap');

/** Shows restaurants on a map. Load it lazily, because the map library is large. */
@Component({
  selector: 'app-finder-map',
  templateUrl: './finder-map.component.html',
  styleUrl: './finder-map.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
  // The map library creates the pins, so scoped styles wouldn't reach them.
  encapsulation: ViewEncapsulation.None,
})
export class FinderMapComponent {
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly provider = inject(RadarProviderService);
  private readonly position = inject(DevicePosition).position;
  private readonly sharedLocationService = inject(SharedLocationService);
  private readonly staysWithDevice = inject(StoreHandle).locationState.requestFlyToLocation;
  /**
   * Read once, so a later change of the URL doesn't affect the labels.
   */
  private readonly isWaitlist = areaOf(inject(Router).url) === 'waitlist';
  private readonly map = signal<RestaurantMap | undefined>(undefined);

  /** The brand's own pin image. The default pin is drawn in the styles. */
  protected readonly pin = customPin(inject(ENVIRONMENT));

  readonly restaurants = input.required<Restaurant[]>();
  readonly useMyLocation = output<void>();
  readonly pinTap = output<void>();

  protected readonly failed = signal(false);
  /**
   * Each computation creates new objects, so the default comparison would report a change every
   * time. `isSame` keeps the effects quiet unless a restaurant or a label differs.
   */
  private readonly pins = computed(
    () => this.restaurants().map((restaurant) => ({ restaurant, label: this.labelOf(restaurant) })),
    { equal: isSame },
  );
  /**
   * The map only moves when these IDs change. Otherwise it stays where the guest moved it, even if
   * the labels of the pins change.
   */
  private readonly shownIds = computed(() =>
    this.restaurants()
      .map(({ id }) => id)
      .join(),
  );

  constructor() {
    // The container element doesn't exist until the view is rendered.
    afterNextRender(() => this.draw());
    inject(DestroyRef).onDestroy(() => this.map()?.remove());
    effect(() => {
      if (this.pins().length) this.map()?.setLocations(this.pins());
    });
    // The order matters: the restaurants are focused first, and a requested flight to the device
    // then takes over. Without restaurants the map goes to the device. Without a position, just
    // the restaurants count.
    effect(() => {
      const position = this.position();
      if (this.shownIds()) this.map()?.focusLocations();
      if (!position) return;
      if (this.staysWithDevice()) this.map()?.flyToMyLocation(position, 12);
      else if (!this.shownIds()) this.map()?.focusMap(position, 12);
    });
    // `pins()` is read only to depend on it: after the pins are replaced, the highlight has to be
    // applied again.
    effect(() => {
      this.pins();
      this.map()?.updateLocationPins(this.sharedLocationService.location().locationId);
    });
  }

  private draw(): void {
    try {
      // Passing true sets a tap on a pin apart from a touch in the restaurant list, which passes
      // just the ID.
      const choose = ({ id }: Restaurant) => {
        this.sharedLocationService.setLocation(id, true);
        this.pinTap.emit();
      };
      this.map.set(this.provider.initMap(this.container().nativeElement, choose));
    } catch (failure) {
      // The map stays undefined after a failure, so the optional calls in the effects do nothing.
      logger.error('Radar init error: ', failure);
      this.failed.set(true);
    }
  }

  /** Returns the wait time for a table, shown only for waitlists. */
  private labelOf(restaurant: Restaurant): string {
    if (!this.isWaitlist || !restaurant.hasWaitlist()) return '';
    // The strict comparison means that an unknown opening state doesn't count as closed.
    return restaurant.isOpenForBusiness() === false
      ? translate('Location.closed')
      : getWaitTimeEstimate(restaurant).text;
  }
}

/**
 * Compares position by position, so a new order counts as a change. The length check comes first,
 * because a shorter `after` would make the indexed access fail.
 */
function isSame(before: MapPin[], after: MapPin[]): boolean {
  return (
    before.length === after.length &&
    before.every(
      ({ restaurant, label }, index) =>
        restaurant === after[index]!.restaurant && label === after[index]!.label,
    )
  );
}

/**
 * Returns a CSS value such as `url("/own-pin.png")`, or null if the configured picture is the
 * default one.
 */
function customPin({ isMobileApp, mapDropletImageMobile, mapDropletImageDesktop }: Environment) {
  const picture = isMobileApp ? mapDropletImageMobile : mapDropletImageDesktop;
  return picture === '/assets/images/pin.png' ? null : `url("${picture}")`;
}
