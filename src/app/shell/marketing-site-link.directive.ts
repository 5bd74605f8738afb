import { computed, Directive, inject, input } from '@angular/core';
import { MarketingSite } from './marketing-site';

/** `<a marketingSiteLink="contact">` leads to that page of the brand's marketing site. */
@Directive({ selector: 'a[marketingSiteLink]', host: { '[attr.href]': 'address()' } })
export class MarketingSiteLinkDirective {
  private readonly site = inject(MarketingSite);
  readonly marketingSiteLink = input.required<string>();
  protected readonly address = computed(() => this.site.linkTo(this.marketingSiteLink()));
}
