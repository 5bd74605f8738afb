/*
 * Puts the sections of the account settings on one page and loads the data they share. Whenever
 * the page comes to the top of the stack, it reports a page view and reloads. The results reach
 * the sections through the store, while the page itself just tracks whether a load failed, so that
 * it can offer a retry. It leaves for the start page once there is no signed-in user, which also
 * completes signing out and deleting the account.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { FavoriteActions } from '../../api/store-actions/favorite-actions';
import { SessionActions } from '../../api/store-actions/session-actions';
import { UserDataActions } from '../../api/store-actions/user-data-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { hasPasswords } from '../../core/user/auth-provider-type';
import { AccountService } from '../../shared/account/account.service';
import { DeviceService } from '../../shared/device/device.service';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { PullToRefreshComponent } from '../../shared/pull-to-refresh/pull-to-refresh.component';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ContactPreferencesComponent } from './contact-preferences.component';
import { FavoriteRestaurantComponent } from './favorite-restaurant.component';
import { MyInfoComponent } from './my-info.component';
import { SavedAddressesComponent } from './saved-addresses.component';
import { SavedCardsComponent } from './saved-cards.component';
import { SecondFactorComponent } from './second-factor.component';

/** The account settings. Each section saves its own changes. */
@Component({
  selector: 'app-custom-settings',
  templateUrl: './custom-settings.component.html',
  styleUrl: './custom-settings.component.scss',
  imports: [
    ContactPreferencesComponent,
    CustomFooterComponent,
    FavoriteRestaurantComponent,
    IonContent,
    MyInfoComponent,
    PullToRefreshComponent,
    SavedAddressesComponent,
    SavedCardsComponent,
    SecondFactorComponent,
    TranslatePipe,
  ],
})
export class CustomSettingsComponent {
  private readonly session = inject(SessionActions);
  private readonly userData = inject(UserDataActions);
  private readonly favorites = inject(FavoriteActions);
  private readonly basketActions = inject(BasketActions);
  private readonly overlays = inject(OverlayService);
  private readonly device = inject(DeviceService);
  protected readonly accountService = inject(AccountService);
  private readonly environment = inject(ENVIRONMENT);
  /** Password sign-in has no step for the code. */
  protected readonly offersSecondFactor =
    this.environment.supportsCuvelMFA && !hasPasswords(this.environment);
  protected readonly isPersonalDevice = inject(UtilitiesService).isPersonalDevice();

  /**
   * The store's own signal, so a sign-out from anywhere in the app is noticed here.
   */
  protected readonly user = inject(StoreHandle).appState.authentication;
  protected readonly isIncomplete = signal(false);
  /**
   * Undefined as long as the section isn't rendered, so calls to it have to be optional.
   */
  private readonly favoriteRestaurant = viewChild(FavoriteRestaurantComponent);

  constructor() {
    const router = inject(Router);
    const eventStateActions = inject(EventStateActions);
    // The page view is raised below on each return to the page, so raising it here too would count
    // the first visit twice.
    describePage({ raisePageView: false });
    whileOnTop(() => {
      // The analytics expect this title.
      eventStateActions.pageViewed({ url: router.url, title: 'Mornvale User Account Settings' });
      void this.load();
    });
    // Runs for the page on top, so a page further down doesn't navigate while another one is in
    // use.
    effectOnTop(() => {
      if (!this.user()) void router.navigateByUrl('/');
    });
  }

  /**
   * Serves the first load, pulling to refresh and the retry after a failure. It doesn't reject
   * when one of the four loads does, and reports that through `isIncomplete` instead.
   */
  protected async load(): Promise<void> {
    this.isIncomplete.set(false);
    // The restaurant has its own resource and isn't among the loads below. A failure there is
    // shown by the section and doesn't set `isIncomplete`.
    this.favoriteRestaurant()?.retry();
    // `allSettled` waits for all four, so one failure neither stops the others nor hides their
    // data. If just the addresses fail, the cards still appear and the page is marked as
    // incomplete.
    const answers = await Promise.allSettled([
      this.session.refreshCuvelUser({ withOptIns: true }),
      this.favorites.getUserFavoriteLocations(),
      this.userData.getUserAddresses(),
      this.userData.getUserBillingAccounts(),
    ]);
    this.isIncomplete.set(answers.some(({ status }) => status === 'rejected'));
  }

  /**
   * An arrow function in a field keeps `this` when it is handed over as a value, and it returns
   * the promise so that the caller can tell when loading has ended.
   */
  protected readonly refresh = () => this.load();

  /** Opens the brand's external form for deleting accounts, empties the bag and signs out. */
  protected async onDeleteUserAccount(): Promise<void> {
    const confirmed = await this.overlays.confirm({
      title: 'Alert_Action.delete_account.title',
      description: 'Alert_Action.delete_account.body',
      okButtonText: 'Alert_Action.delete_account.buttonLabel',
      cancelButtonText: 'Alert_Action.delete_account.closeButton',
    });
    // Nothing has been changed up to here, so cancelling has no effect.
    if (!confirmed) return;
    // Open the form first, because browsers block pages that don't open directly after a tap.
    this.device.launchBrowser(this.environment.accountDeletionLink, true);
    // The bag is emptied while the user is still signed in.
    this.basketActions.clearBasket();
    // Once the user is gone from the store, the effect in the constructor leaves the page.
    await this.accountService.signOut();
  }
}
