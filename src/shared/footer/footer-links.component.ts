/*
 * Builds the footer's links along with the year and the legal notice. Page and icon links go
 * through one helper, so an entry and its click event carry the same address. Links that depend on
 * the marketing site are computed signals, while the icon links come from the environment alone
 * and are built once per component.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { clock } from '../../core/time/clock';
import { Ga4EventDirective } from '../events/ga4-event.directive';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { MarketingSite } from '../shell/marketing-site';
import { navigationClick } from '../shell/navigation-links';
import { TranslatePipe } from '../texts/translate.pipe';

/** The content of the footer: links to the brand's other pages, its policies and the fine print. */
@Component({
  selector: 'app-footer-links',
  templateUrl: './footer-links.component.html',
  styleUrl: './footer-links.component.scss',
  imports: [Ga4EventDirective, SvgIconComponent, TranslatePipe],
})
export class FooterLinksComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly marketingSite = inject(MarketingSite);

  readonly mini = input.required<boolean>();

  protected readonly notice = this.environment.legalNotice;
  /**
   * Read once in the browser's time zone, so a page left open over New Year keeps the old year.
   */
  protected readonly year = new Date(clock.now()).getFullYear();
  protected readonly home = computed(() => this.marketingSite.linkTo(''));

  /**
   * The careers link has a full address in the environment, so it skips `page()`.
   */
  protected readonly pages = computed(() => [
    this.page('Footer.contact', 'contact', 'contact'),
    link('Footer.careers', 'careers', this.environment.careersLink),
    this.page('Footer.locations', 'locations', 'locations'),
    this.page(
      'Footer.nutrition_&_allergen',
      'nutrition and allergen guide',
      'nutrition-and-allergens',
    ),
  ]);

  protected readonly policies = computed(() => this.marketingSite.policies('footer'));

  /**
   * `link()` returns no `icon`, so the spread can't overwrite the one before it.
   */
  protected readonly iconLinks = [
    {
      group: 'social',
      links: [
        { icon: 'tiktok', ...link('Footer.tiktok', 'tiktok', this.environment.tiktokLink) },
        {
          icon: 'instagram',
          ...link('Footer.instagram', 'instagram', this.environment.instagramLink),
        },
        { icon: 'facebook', ...link('Footer.facebook', 'facebook', this.environment.facebookLink) },
      ],
    },
    {
      group: 'stores',
      links: [
        {
          icon: 'playstore',
          ...link('Google Play', 'google play store', this.environment.androidAppLink),
        },
        {
          icon: 'Appstore',
          ...link('Apple App Store', 'apple app store', this.environment.iosAppLink),
        },
      ],
    },
  ];

  /**
   * Call this inside a `computed`, so that signals read by `linkTo` are tracked.
   */
  private page(text: string, name: string, path: string) {
    return link(text, name, this.marketingSite.linkTo(path));
  }
}

/**
 * `text` is for display and `name` is for the event, so changing a text key leaves the event's
 * name alone.
 */
function link(text: string, name: string, url: string) {
  return { text, url, event: navigationClick('footer', name, url) };
}
