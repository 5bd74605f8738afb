import { Component, inject } from '@angular/core';
import { ActivatedRoute, ActivatedRouteSnapshot, Params, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { readFailure } from '../../api/failure';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { translate } from '../../core/texts/translate';
import { isOfLastSignIn } from '../../shared/account/provider-start';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { ProviderSignIn } from '../sign-in/provider-sign-in.service';
import { SignInProgress } from '../sign-in/sign-in-progress.service';
import { ReturnUrl } from '../sign-in/return-url.service';

/**
 * Finishes a sign-in with Apple or Google and returns to the page where it started. Shows only the
 * busy screen.
 */
@Component({
  selector: 'app-custom-default-callback',
  template: '<ion-content />',
  imports: [IonContent],
})
export class CustomDefaultCallbackComponent {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly providerSignIn = inject(ProviderSignIn);
  private readonly progress = inject(SignInProgress);
  private readonly returnUrl = inject(ReturnUrl);
  private readonly isPhoneBrowser = inject(UtilitiesService).isMobileWebPlatform();

  private readonly usesCognito = inject(ENVIRONMENT).ssoProvider === 'COGNITO';
  private readonly siteTransfer = lazy(() =>
    import('./site-transfer.service').then(({ SiteTransfer }) => SiteTransfer),
  );

  constructor() {
    const { snapshot } = inject(ActivatedRoute);
    void inject(BusyScreen).showDuring(() => this.receive(snapshot));
  }

  private async receive({ queryParams, fragment }: ActivatedRouteSnapshot): Promise<void> {
    if (this.usesCognito) await this.finishSignIn(queryParams);
    else await (await this.siteTransfer()).receive(queryParams, fragment);
  }

  private async finishSignIn(response: Params): Promise<void> {
    // Phones may open the callback URL of the phone app in the browser.
    const isForApp = this.isPhoneBrowser && response['code'] && !isOfLastSignIn(response);
    try {
      if (isForApp) await this.offerApp(response);
      else await this.providerSignIn.finish(response);
    } catch (failure) {
      await this.overlays.alertFailure({ message: readFailure(failure).message });
    }
    if (this.progress.state() !== 'incomplete') await this.returnUrl.open();
    else await this.router.navigateByUrl('/account/signup', { replaceUrl: true });
  }

  /** Links to the phone app, which waits for this response. */
  private async offerApp(response: Params): Promise<void> {
    const link = `ravelli://open/oauth/callback?${new URLSearchParams(response)}`;
    await this.overlays.confirm({
      title: 'Error.something_wrong',
      description: translate('Account.begun_in_app', { link }),
    });
  }
}
