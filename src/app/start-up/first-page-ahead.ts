import { inject, Injectable } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { fetchHero, fetchNow, fetchPicture } from '../../api/content/hero';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { type PicturedForm, signInPicture } from '../../core/content/cms-image';
import { seasonAt } from '../../core/content/seasonal-menu';
import { productPicture } from '../../core/menu/menu-image';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { UtilitiesService } from '../../shared/platform/utilities.service';

/**
 * Asks for what the first page shows while its code is still on the way: equal requests share one
 * answer, and the largest picture comes while the page is being built.
 */
@Injectable({ providedIn: 'root' })
export class FirstPageAhead {
  private readonly cmsService = inject(CmsService);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly utilities = inject(UtilitiesService);
  private readonly store = inject(StoreHandle);

  private readonly readers: [address: RegExp, read: (...names: string[]) => Promise<unknown>][] = [
    [/^\/(?:home(?:\/guest)?\/?)?$/, () => this.readHome()],
    [
      /^\/location\/([^/]+)\/menu\/?$/,
      (slug = '') => Promise.all([this.readMenu(slug), this.readSeason()]),
    ],
    [/^\/location\/([^/]+)\/menu\/([^/]+)(?:\/([^/]+))?/, (...names) => this.readDish(...names)],
    [/^\/account\/(get-started|login|signup)$/, (form) => this.readSignIn(form as PicturedForm)],
  ];

  async read(address: string): Promise<void> {
    for (const [pattern, read] of this.readers) {
      const match = pattern.exec(address);
      if (match) await read(...match.slice(1));
    }
  }

  private async readHome(): Promise<void> {
    // A kiosk begins with a page of its own.
    if (!this.utilities.isOwnDevice()) return;
    await fetchHero(this.cmsService.readAhead, this.store.getValue().appState.selectedLocation);
  }

  /** The restaurant's menu comes with it. */
  private readMenu(slug: string): Promise<Restaurant | undefined> {
    return this.cuvelLocationService.location(slug);
  }

  /** With the picture of the dish, or of the first in its category. */
  private async readDish(slug = '', category?: string, dish?: string): Promise<void> {
    const { menu } = (await this.readMenu(slug)) ?? {};
    const { products = [] } = menu?.categories.find((one) => one.slug === category) ?? {};
    const shown = dish ? products.find((one) => one.slug === dish) : products[0];
    const picture = shown?.categorymobileimagefilename;
    if (picture) fetchNow(productPicture(picture, menu?.imagepath));
  }

  /** Few restaurants have a season of their own. */
  private async readSeason(): Promise<void> {
    const season = seasonAt(undefined, await this.cmsService.getCMSSeasonalMenus());
    fetchPicture(season.heroBackgroundImageDesktop, season.heroBackgroundImageMobile);
  }

  private async readSignIn(form: PicturedForm): Promise<void> {
    const images = await this.cmsService.getCMSImages();
    fetchNow(signInPicture(images, form, this.utilities.isMobilePlatform()));
  }
}
