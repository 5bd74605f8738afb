/*
 * Gives a link the right directions URL for the platform and takes over the tap on iPhones. The
 * computed `url` feeds the `href`: the restaurant's web link in browsers, a `maps:` URL on iOS and
 * a `geo:` URL on other phones. On an iPhone, a tap cancels that link, looks up the installed map
 * apps and opens the one the guest picks, or `url` again if there is nothing to choose from.
 */
import { computed, Directive, inject, input, output } from '@angular/core';
import { NativeDevice } from '../../core/device/native-device';
import { withTimeout } from '../../core/with-timeout';
import { OverlayService } from '../overlays/overlay.service';
import { Destination, installedMapApps, encodeAddress } from './map-apps';

const loadChoice = () =>
  import('./map-app-choice.component').then((file) => file.MapAppChoiceComponent);

/** `<a [directions]="restaurant">` opens directions to a restaurant, on phones in a map app. */
@Directive({
  selector: 'a[directions]',
  host: {
    target: '_blank',
    rel: 'noopener',
    '[attr.href]': 'url()',
    '(click)': 'openMapApp($event)',
  },
})
export class DirectionsDirective {
  private readonly phone = inject(NativeDevice);
  private readonly overlays = inject(OverlayService);

  readonly directions = input.required<Destination>();
  readonly followed = output();

  protected readonly url = computed(() => {
    const to = this.directions();
    if (!this.phone.isNative) return to.directionsURL;
    return this.isApple ? `maps://?daddr=${encodeAddress(to)}` : `geo:0,0?q=${encodeAddress(to)}`;
  });

  private get isApple(): boolean {
    return this.phone.isNative && this.phone.platformName === 'ios';
  }

  /** On iPhones, lets the guest choose the map app. Android asks by itself. */
  protected async openMapApp(event: Event): Promise<void> {
    this.followed.emit();
    if (!this.isApple) return;
    // Has to run before the first `await`: by the time a promise settles, the browser has already
    // acted on the click.
    event.preventDefault();
    // A failed check gives an empty list, so the tap still opens Apple Maps through `url()`.
    const apps = await withTimeout(2, installedMapApps(this.directions())).catch(() => []);
    const chosen =
      apps.length > 1 ? await this.overlays.show(loadChoice(), { apps }) : { url: this.url() };
    // Nothing opens if the choice ends without an app.
    if (chosen) window.open(chosen.url, '_self');
  }
}
