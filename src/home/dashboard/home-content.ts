import { computed, DestroyRef, inject, Injectable, resource, signal } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { type DashboardHeroCarouselCard, seasonNow } from '../../core/content/home-content';
import { filledIn } from '../../core/content/content-defaults';
import { momentOf } from '../../core/content/validity';
import { translate } from '../../core/texts/translate';
import { clock } from '../../core/time/clock';
import { lastLoaded } from '../../shared/busy/last-loaded';
import { ShownRestaurant } from './shown-restaurant';

/** After this many milliseconds without content, the hero shows default images. */
const imageTimeout = 3000;
const hour = 60 * 60 * 1000;
const countdownDays = 14;

/** The CMS content of the home page for the shown restaurant. */
@Injectable()
export class HomeContent {
  private readonly cmsService = inject(CmsService);
  private readonly shown = inject(ShownRestaurant);

  private readonly seasons = resource({
    loader: () => this.cmsService.getCMSDashboardHeroAndCountdownTimers(),
  });
  private readonly knownSeasons = lastLoaded(this.seasons);
  /**
   * When the guest last came to the page or the app. Each time, the signals that read it are
   * recomputed.
   */
  private readonly seasonTime = signal(clock.now());
  private readonly isLate = signal(false);

  readonly season = computed(() => {
    this.seasonTime();
    return seasonNow(this.shown.restaurant(), this.knownSeasons() ?? []);
  });

  readonly showTimer = computed(() => {
    const end = this.season()?.endDate;
    return this.seasonTime() >= momentOf(end, countdownDays);
  });

  private readonly reference = computed(
    () => this.season() && (this.season()?.apiReferenceId ?? ''),
  );
  private readonly cards = resource({
    params: this.reference,
    loader: ({ params: reference }) => this.cmsService.getCMSDashboardHeroCarouselCards(reference),
  });

  /** Always contains at least one card, even if the content can't be loaded. */
  readonly heroCards = computed((): DashboardHeroCarouselCard[] => {
    const cards = this.cards.hasValue() ? this.cards.value() : [];
    if (cards.length) return cards.slice(0, 3).map(withPictures);
    const isLoading = this.seasons.isLoading() || this.cards.isLoading();
    if (isLoading && !this.isLate()) return [{ cardPosition: 1 }];
    return [1, 2, 3].map((cardPosition) => withPictures({ cardPosition }));
  });

  private readonly seasonalBlock = resource({
    params: () => (this.season()?.gapWeek ? undefined : this.reference()),
    loader: async ({ params: reference }) => {
      const [styles, cards] = await Promise.all([
        this.cmsService.getCMSDashboardSeasonalMenu(reference),
        this.cmsService.getCMSDashboardSeasonalMenuCarouselCards(reference),
      ]);
      return { style: styles.find(({ isActive }) => isActive) ?? {}, cards };
    },
  });
  readonly seasonal = computed(() => {
    const block = this.seasonalBlock.hasValue() ? this.seasonalBlock.value() : undefined;
    return block?.cards.length ? block : undefined;
  });

  /** True while content is loading that may still move the page. */
  readonly isLoading = computed(() =>
    [this.seasons, this.cards, this.seasonalBlock].some((part) => part.isLoading()),
  );

  constructor() {
    const timer = setTimeout(() => this.isLate.set(true), imageTimeout);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  /**
   * Updates the season when the guest returns, and reloads old or failed content. Returns whether the
   * guest was away for more than an hour.
   */
  refresh(): boolean {
    const isOld = clock.now() - this.seasonTime() > hour;
    this.seasonTime.set(clock.now());
    if (isOld) this.seasons.reload();
    for (const part of [this.seasons, this.cards, this.seasonalBlock]) {
      if (part.status() === 'error') part.reload();
    }
    return isOld;
  }
}

function withPictures(card: DashboardHeroCarouselCard): DashboardHeroCarouselCard {
  return {
    desktopDefaultImage: '/assets/images/default/dashboard-hero_desktop.jpeg',
    mobileDefaultImage: '/assets/images/default/dashboard-hero_mobile.png',
    desktopDefaultImageAltText: translate('Dashboard.desktop_picture'),
    mobileDefaultImageAltText: translate('Dashboard.mobile_picture'),
    ...filledIn(card),
  };
}
