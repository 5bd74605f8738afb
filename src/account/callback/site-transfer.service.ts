import { inject, Injectable } from '@angular/core';
import { Params, Router } from '@angular/router';
import { readFailure, RejectedError } from '../../api/failure';
import { loadLegacyIDP } from '../../api/identity/older-clients';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { AuthenticationActions } from '../../api/store-actions/authentication-actions';
import { SiteTransferActions } from '../../api/store-actions/site-transfer-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import { translate } from '../../core/texts/translate';
import { PunchhLogin, SessionmLogin, ThanxLogin } from '../../core/user/sign-in-requests';
import { FinderService } from '../../locations/finder.service';
import { expireProviderStart, findProviderOfResponse } from '../../shared/account/provider-start';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { ReturnUrl } from '../sign-in/return-url.service';
import { SignInEvents } from '../sign-in/sign-in-events.service';
import { SignInProgress } from '../sign-in/sign-in-progress.service';

const logins: Partial<Record<string, new (data: { code: string }) => object>> = {
  THANX: ThanxLogin,
  PUNCHH: PunchhLogin,
  SESSIONM: SessionmLogin,
};

/**
 * Receives guests from a partner site that manages the accounts instead of the platform. The URL
 * contains the user's identity and sometimes an order to start.
 */
@Injectable({ providedIn: 'root' })
export class SiteTransfer {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly authentication = inject(AuthenticationActions);
  private readonly siteTransferActions = inject(SiteTransferActions);
  private readonly locationService = inject(CuvelLocationService);
  private readonly finder = inject(FinderService);
  private readonly returnUrl = inject(ReturnUrl);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly cuvelLegacyIDPService = lazy(loadLegacyIDP);
  private readonly ssoProvider = inject(ENVIRONMENT).ssoProvider;
  private readonly alertsUndeliverable = inject(ENVIRONMENT).displayDeliveryUnavailableModal;

  async receive(parameters: Params, fragment?: string | null): Promise<void> {
    if (this.ssoProvider === 'AZURE') return this.receiveFromAzure(fragment ?? '');
    const { code, access_token, go_to } = parameters;
    if (code) return this.signIn(() => this.useCode(code));
    const isKnown = access_token && (await this.authenticate(parameters));
    if (isKnown) this.reportUser();
    if (isKnown && go_to) {
      await this.openPage(go_to === 'recent' ? '/order/recents' : '/order');
    } else {
      await this.startOrder(parameters);
    }
  }

  /**
   * Azure puts its token into the URL fragment, which is never sent to a server. There is no token
   * if the guest canceled.
   */
  private async receiveFromAzure(fragment: string): Promise<void> {
    const { access_token: token, ...response } = Object.fromEntries(new URLSearchParams(fragment));
    const hasStartedHere = findProviderOfResponse(response) === 'azure';
    this.progress.reset();
    if (token && hasStartedHere) {
      return this.signIn(() => this.useAzureToken(token).finally(expireProviderStart));
    }
    expireProviderStart();
    if (token) await this.showError(new RejectedError(translate('Account.not_begun_here')));
    await this.returnUrl.open();
  }

  private async useAzureToken(access_token: string): Promise<void> {
    const legacyIDPService = await this.cuvelLegacyIDPService();
    const { contactNumber } = await legacyIDPService.azureUserinfo(access_token);
    await this.siteTransferActions.authenticateWithSocial({
      access_token,
      contactnumber: contactNumber,
    });
  }

  private async useCode(code: string): Promise<void> {
    const login = logins[this.ssoProvider];
    if (!login) throw new Error(`${this.ssoProvider} doesn't support signing in with a code.`);
    await this.authentication.authenticate(new login({ code }));
  }

  private async signIn(attempt: () => Promise<void>): Promise<void> {
    try {
      await attempt();
      this.reportUser();
      await this.returnUrl.open();
    } catch (failure) {
      await this.showError(failure);
      // Azure would return at once with the same account, so don't open its page again.
      if (this.ssoProvider === 'AZURE') await this.returnUrl.open();
      else await this.openPage('/account/get-started');
    }
  }

  private reportUser(): void {
    // Without a phone number, the sign-in isn't complete.
    if (this.progress.state() === 'signed-in') {
      this.events.reportUser(this.ssoProvider.toLowerCase());
    }
  }

  /** Returns false if authentication fails; the guest can still order without an account. */
  private authenticate(parameters: Params): Promise<boolean> {
    return this.siteTransferActions.siteTransferAuth(parameters).then(
      () => true,
      () => false,
    );
  }

  private async startOrder(parameters: Params): Promise<void> {
    const restaurant = await this.findRestaurant(parameters['loc_extref']);
    const address = readAddress(parameters);
    const start =
      restaurant && (await this.finder.basketAttempt({ restaurants: [restaurant], address }));
    if (start === 'undeliverable' && !this.alertsUndeliverable) {
      await this.showError(
        new RejectedError(translate('Common.Labels.delivery_not_available_this_address')),
      );
    }
    // If the guest kept the bag as it was, its menu is already open. Otherwise open the finder.
    if (this.router.url.startsWith('/oauth')) await this.openPage('/location');
  }

  /** Opens the page as if it were the first one of this visit, including its questions. */
  private async openPage(page: string): Promise<void> {
    await this.router.navigateByUrl(page, { replaceUrl: true, info: { isRedirected: true } });
  }

  private async findRestaurant(reference?: string) {
    try {
      return reference ? await this.locationService.locationByRef(reference) : undefined;
    } catch (failure) {
      await this.showError(failure);
      return undefined;
    }
  }

  private showError(failure: unknown): Promise<void> {
    return this.overlays.alertFailure({ message: readFailure(failure).message });
  }
}

function readAddress(parameters: Params): UserDeliveryAddress | undefined {
  const { street_address, delivery_id, building, city, state, zipcode } = parameters;
  if (!street_address) return undefined;
  return new UserDeliveryAddress({
    id: Number(delivery_id) || 0,
    building,
    streetaddress: street_address,
    city,
    state,
    zipcode,
    specialinstructions: parameters['special_instructions'],
  });
}
