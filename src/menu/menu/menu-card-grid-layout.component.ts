import { computed, Directive, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { LocationActions } from '../../api/store-actions/location-actions';
import { LoggerService } from '../../core/logger/logger.service';
import { findCategoryById } from '../../core/menu/menu-search';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { organizeCategories } from './organize-categories';

const logger = new LoggerService('MenuPage');

/** Shows the menu of the restaurant in its address, whose category stands there too. */
@Directive()
export abstract class MenuCardGridLayoutComponent {
  protected readonly store = inject(StoreHandle);
  protected readonly router = inject(Router);
  private readonly locationActions = inject(LocationActions);
  /** Each address is a page of its own, so these stay as they are. */
  private readonly params: { slug?: string; category?: string } =
    inject(ActivatedRoute).snapshot.params;

  protected readonly selectedLocation = toSignal(inject(AppStateSelectors).selectedLocation);
  protected readonly selectedMenu = toSignal(inject(AppStateSelectors).selectedMenu);
  protected readonly basket = toSignal(inject(AppStateSelectors).basket);
  protected readonly retrievingLocation = signal(false);

  protected readonly sections = computed(() => {
    const menu = this.selectedMenu();
    return menu && organizeCategories(menu);
  });
  protected readonly selectedCategory = computed(() => {
    const { category } = this.params;
    return category ? findCategoryById('slug', category, this.sections()) : undefined;
  });

  protected ionViewWillEnter(): void {
    void this.loadMenu();
  }

  private async loadMenu(): Promise<void> {
    const { slug } = this.params;
    if (!slug) return;
    const { selectedLocation, selectedMenu } = this.store.getValue().appState;
    const isSelected = selectedLocation?.slug === slug;
    if (isSelected && selectedMenu) return;
    this.retrievingLocation.set(true);
    try {
      if (isSelected) await this.locationActions.getMenu(selectedLocation);
      else await this.locationActions.getLocation(slug);
    } catch (failure) {
      logger.error('error - ', failure);
      await this.router.navigateByUrl('/menu');
    } finally {
      this.retrievingLocation.set(false);
    }
  }
}
