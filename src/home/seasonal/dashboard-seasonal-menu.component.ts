import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import type {
  DashboardSeasonalCarouselCard,
  DashboardSeasonalCarouselStyling,
} from '../../core/content/home-content';
import { lazy } from '../../core/lazy';
import type { CategoryProduct } from '../../core/menu/category-product';
import { allCategories } from '../../core/menu/menu-search';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { CarouselAdapter } from '../../shared/carousel/carousel-adapter';
import type { CarouselOptions } from '../../shared/carousel/carousel-options';
import { CarouselComponent } from '../../shared/carousel/carousel.component';
import { CustomCmsDataDirective } from '../../shared/content/custom-cms-data.directive';
import { CtaClickDirective } from '../../shared/events/cta-click.directive';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { FoldedTextComponent } from '../../shared/texts/folded-text.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdPipe } from '../../shared/texts/usd.pipe';
import { ShownRestaurant } from '../dashboard/shown-restaurant';
import { LoopingVideoComponent } from '../video/looping-video.component';

/** The brand's card for a seasonal product, and the restaurant's product if it's on the menu. */
interface SeasonalItem {
  card: DashboardSeasonalCarouselCard;
  product?: CategoryProduct;
}

/** A carousel of seasonal products. Each can be opened to show its details. */
@Component({
  selector: 'app-dashboard-seasonal-menu',
  templateUrl: './dashboard-seasonal-menu.component.html',
  styleUrl: './dashboard-seasonal-menu.component.scss',
  imports: [
    CarouselComponent,
    CtaClickDirective,
    CustomCmsDataDirective,
    FoldedTextComponent,
    LoopingVideoComponent,
    SvgIconComponent,
    TranslatePipe,
    UsdPipe,
  ],
})
export class DashboardSeasonalMenuComponent {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly shown = inject(ShownRestaurant);
  private readonly customProductService = lazy(() =>
    import('../../menu/custom-product.service').then((file) => file.CustomProductService),
  );
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly selectedLocation = inject(StoreHandle).appState.selectedLocation;

  readonly style = input.required<DashboardSeasonalCarouselStyling>();
  readonly cards = input.required<DashboardSeasonalCarouselCard[]>();

  private readonly products = computed(() => {
    const { restaurant, menu, seasonalCategory } = this.shown;
    return restaurant()?.cuvel?.menuVersion === 'nrocoremenu'
      ? allCategories(menu()).flatMap(({ products }) => products)
      : (seasonalCategory()?.products ?? []);
  });

  /** The products on the restaurant's menu, or all cards if none of them match. */
  protected readonly items = computed((): SeasonalItem[] => {
    const dishes = this.cards().map((card) => ({
      card,
      product: this.products().find(({ chainproductid }) => chainproductid === card.oloChainId),
    }));
    const served = dishes.filter(({ product }) => product);
    return served.length ? served : dishes;
  });

  /** The card whose details are open. They close if another restaurant doesn't serve the product. */
  private readonly openCard = linkedSignal<SeasonalItem[], SeasonalItem['card'] | undefined>({
    source: this.items,
    computation: (items, previous) => items.find(({ card }) => card === previous?.value)?.card,
  });
  protected readonly isOpen = computed(() => !!this.openCard());

  /** Starts with the middle card, or with the one whose details are open. */
  protected readonly selectedIndex = linkedSignal(() => {
    const items = this.items();
    const openCard = untracked(this.openCard);
    const open = items.findIndex(({ card }) => card === openCard);
    return open < 0 ? Math.floor(items.length / 2) : open;
  });
  protected readonly item = computed(() => this.items()[this.selectedIndex()]);
  protected readonly product = computed(() => this.item()?.product);
  protected readonly calories = computed(() => this.product()?.cuvel?.nutrition?.calories);

  /** The card's images without duplicates. */
  protected readonly pictures = computed(() => {
    const { image1, image1Alt, image2, image2Alt, image3, image3Alt } = this.item()?.card ?? {};
    const all = [
      { src: image2, shows: image2Alt },
      { src: image1, shows: image1Alt },
      { src: image3, shows: image3Alt },
    ];
    return all.filter(
      ({ src }, index) => src && all.findIndex((other) => other.src === src) === index,
    );
  });

  private readonly injector = inject(Injector);
  private readonly carousel = viewChild(CarouselComponent);
  private readonly opener = viewChild<ElementRef<HTMLElement>>('opener');
  private readonly back = viewChild<ElementRef<HTMLElement>>('back');

  protected readonly options = computed((): CarouselOptions => ({
    centered: true,
    initialSlide: this.selectedIndex(),
    slidesToShow: 1.8,
    gap: 8,
    responsive: [{ breakpoint: 768, settings: { slidesToShow: 3.5, gap: 16 } }],
  }));

  constructor() {
    // When the menu loads, some cards may disappear.
    afterRenderEffect(() => {
      this.items();
      this.carousel()?.swiper?.update();
      void this.slideTo(untracked(this.selectedIndex));
    });
  }

  protected async slideTo(index: number): Promise<void> {
    const carousel = this.carousel();
    if (carousel) await new CarouselAdapter(carousel).slideTo(index);
  }

  protected open(index: number): void {
    this.selectedIndex.set(index);
    this.setOpen(this.item()?.card);
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.SelectPromotion,
      details: {
        promotion_name: this.product()?.name,
        creative_name: this.style().headerCopy,
        creative_slot: 'Homepage Carousel',
        location_id: this.product()?.category?.name,
        activeProduct: this.product(),
      },
    });
  }

  protected close(): void {
    this.setOpen(undefined);
  }

  /** Switches between carousel and details, and moves the focus to the new view. */
  private setOpen(card: SeasonalItem['card'] | undefined): void {
    this.openCard.set(card);
    const moveFocus = () => (this.back() ?? this.opener())?.nativeElement.focus();
    afterNextRender(moveFocus, { injector: this.injector });
  }

  protected async startOrder(): Promise<void> {
    const product = this.product();
    if (product && this.selectedLocation()) {
      await this.openSpotlight(product);
    } else {
      await this.router.navigateByUrl('/order');
    }
  }

  private async openSpotlight(product: CategoryProduct): Promise<void> {
    const { category } = product;
    const index = this.selectedIndex();
    try {
      const products = await this.customProductService();
      await products.showItemSpotlight(product, category, index, 'Seasonal Detail View');
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    }
  }
}
