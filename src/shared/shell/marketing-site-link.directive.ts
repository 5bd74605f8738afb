import { computed, Directive, inject, input } from '@angular/core';
import { OverlayService } from '../overlays/overlay.service';
import { UtilitiesService } from '../platform/utilities.service';
import { MarketingSite } from './marketing-site';

const loadModal = () =>
  import('../kiosk/outside-page.component').then((file) => file.OutsidePageComponent);

/** `<a marketingSiteLink="contact">` opens that page of the brand's marketing site. */
@Directive({
  selector: 'a[marketingSiteLink]',
  host: { '[attr.href]': 'url()', '(click)': 'stayAtKiosk($event)' },
})
export class MarketingSiteLinkDirective {
  private readonly site = inject(MarketingSite);
  private readonly isPersonalDevice = inject(UtilitiesService).isPersonalDevice();
  private readonly overlays = inject(OverlayService);
  readonly marketingSiteLink = input.required<string>();
  protected readonly url = computed(() => this.site.linkTo(this.marketingSiteLink()));

  protected stayAtKiosk(click: Event): void {
    if (this.isPersonalDevice) return;
    click.preventDefault();
    const { title, textContent } = click.currentTarget as HTMLElement;
    const name = title || textContent.trim();
    void this.overlays.show(loadModal(), { url: this.url(), title: name });
  }
}
