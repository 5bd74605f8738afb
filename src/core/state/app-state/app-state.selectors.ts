import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { StoreHandle } from '../root-state';
import type { AppState } from './app-state';

/** One observable per field. It emits the current value on subscription, then every new one. */
@Injectable({ providedIn: 'root' })
export class AppStateSelectors {
  private readonly store = inject(StoreHandle);

  readonly searchLocations = this.field('searchLocations');
  readonly selectedLocation = this.field('selectedLocation');
  readonly activeDrawerLocation = this.field('activeDrawerLocation');
  readonly googleMap = this.field('googleMap');
  readonly selectedMenu = this.field('selectedMenu');
  readonly globalMenu = this.field('globalMenu');
  readonly categoryRedirect = this.field('categoryRedirect');
  readonly productRedirect = this.field('productRedirect');
  readonly basket = this.field('basket');
  readonly refreshed = this.field('refreshed');
  readonly errors = this.field('errors');
  readonly authentication = this.field('authentication');
  readonly authenticationOauth = this.field('authenticationOauth');
  readonly authenticationOauthLoyalty = this.field('authenticationOauthLoyalty');
  readonly pendingAccountConfirmation = this.field('pendingAccountConfirmation');
  readonly sessionmUser = this.field('sessionmUser');
  readonly punchhUser = this.field('punchhUser');
  readonly cognitoUser = this.field('cognitoUser');
  readonly contactOptions = this.field('contactOptions');
  readonly contactDetails = this.field('contactDetails');
  readonly addresses = this.field('addresses');
  readonly billingAccounts = this.field('billingAccounts');
  readonly favoriteLocations = this.field('favoriteLocations');
  readonly favoriteOrders = this.field('favoriteOrders');
  readonly savedProducts = this.field('savedProducts');
  readonly recent = this.field('recent');
  readonly rewards = this.field('rewards');
  readonly loyaltyScheme = this.field('loyaltyScheme');
  readonly loyaltyPoints = this.field('loyaltyPoints');
  readonly walletRewards = this.field('walletRewards');
  readonly purchasableRewards = this.field('purchasableRewards');
  readonly loyaltyChallenges = this.field('loyaltyChallenges');
  readonly inboxMessages = this.field('inboxMessages');
  readonly homepageBanner = this.field('homepageBanner');
  readonly openAlert = this.field('openAlert');
  readonly alertContent = this.field('alertContent');
  readonly confirmAlert = this.field('confirmAlert');
  readonly favoriteName = this.field('favoriteName');
  readonly redirect = this.field('redirect');
  readonly lastSessionOrder = this.field('lastSessionOrder');
  readonly confirmationPageViewed = this.field('confirmationPageViewed');
  readonly tipPreset = this.field('tipPreset');
  readonly defaultTip = this.field('defaultTip');
  readonly userTip = this.field('userTip');
  readonly mobileAppSettings = this.field('mobileAppSettings');
  readonly declinedToOpenApp = this.field('declinedToOpenApp');
  readonly viewedRewards = this.field('viewedRewards');
  readonly viewedChallengeTab = this.field('viewedChallengeTab');
  readonly kountSessionId = this.field('kountSessionId');
  readonly curbsideArrivalOrders = this.field('curbsideArrivalOrders');
  readonly riddleInTheDark = this.field('riddleInTheDark');
  readonly orderVolumeErrorMoment = this.field('orderVolumeErrorMoment');
  readonly pushTokens = this.field('pushTokens');

  getStore(): StoreHandle {
    return this.store;
  }

  private field<Field extends keyof AppState>(name: Field): Observable<AppState[Field]> {
    return this.store.select(({ appState }) => appState[name]);
  }
}
