/*
 * Turns what the menu page shows into page metadata and analytics events. The page calls
 * `menuShown` or `categoryShown`, then `describeMenu`, while `menuViewed` follows separately once
 * entering the page has finished. Nothing is remembered here, so a repeated call reports again.
 * Only `menuViewed` checks the store for an earlier report.
 */
import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Category } from '../../core/menu/category';
import type { Menu } from '../../core/menu/menu';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { ProductImpressionEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { pageTitle } from '../../shared/document/page-title';
import { SeoService } from '../../shared/document/seo.service';
import { productImpressions } from '../../shared/events/product-impressions';
import type { MenuSections } from './organize-categories';

/** Reports the visible menu to search engines and the analytics. */
@Injectable({ providedIn: 'root' })
export class MenuReports {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly seoService = inject(SeoService);
  private readonly eventStateActions = inject(EventStateActions);

  /** Reports the menu's first page, with its categories and seasonal products. */
  menuShown({ name, city }: Restaurant, { categories, seasonalCategory }: MenuSections): void {
    const brand = this.environment.vendorName;
    const description = translate('Menu.for_search_engines', { brand, name, city });
    this.addSeoData('Common.Labels.menu', description, categories);
    if (!seasonalCategory) return;
    const products = productImpressions(seasonalCategory.products, ProductImpressionEvent.MENU);
    this.eventStateActions.productImpression(products);
  }

  /**
   * The category's name doubles as the name of the impression list. An empty category sends no
   * impressions but still gets its metadata.
   */
  categoryShown(category: Category): void {
    const { name, products } = category;
    if (products.length) {
      this.eventStateActions.productImpression(productImpressions(products, name));
    }
    this.addSeoData(name, translate('Menu.category_for_search_engines', { name }), products);
  }

  /**
   * The names of the listed entries are appended to the brand's keywords: "brunch" with Eggs and
   * Drinks becomes "brunch, Eggs, Drinks". The entries are categories on the first page and
   * products on a category's page.
   */
  private addSeoData(name: string, description: string, listed: { name: string }[]): void {
    const { seoKeywords } = this.environment;
    const keywords = [seoKeywords, ...listed.map((entry) => entry.name)].join(', ');
    this.seoService.setCustomMetaData(pageTitle(name), description, keywords, '');
  }

  async describeMenu(location: Restaurant, menu: Menu): Promise<void> {
    // This check comes before the dynamic import, so the schema code is only loaded where
    // `menuSchema` is set.
    if (!this.environment.menuSchema) return;
    const schema = await import('../structured-data/menu-schema');
    schema.loadMenuSchemaToDOM(schema.getDefaultMenuSeoSchema(location, menu, this.environment));
  }

  /** Reports the first menu that a guest with a bag sees since the app started. */
  menuViewed(): void {
    const { appState, eventState } = this.store.getValue();
    const { basket, selectedLocation } = appState;
    // Without a bag nothing is sent, so a later call with a bag can still report the menu, as long
    // as `eventState.menuViewed` is unset.
    if (!basket || eventState.menuViewed) return;
    this.eventStateActions.menuViewed({
      handoffMode: basket.deliverymode,
      locationName: selectedLocation?.name,
    });
  }
}
