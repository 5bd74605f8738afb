import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ENVIRONMENT } from '../core/config/environment';
import type { Restaurant } from '../core/restaurant/restaurant';
import { setRedirect } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { expireProviderStart } from '../shared/account/provider-start';
import type { KnownDetails } from '../shared/area-services';
import { BusyScreen } from '../shared/busy/busy-screen';
import { formatPhone, phoneDigits } from '../shared/forms/phone';
import { OverlayService } from '../shared/overlays/overlay.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { CustomCompleteProfileComponent } from './complete-profile/custom-complete-profile.component';
import type { SignInResult } from './sign-in/phone-sign-in.service';
import { SignInEvents } from './sign-in/sign-in-events.service';
import { SignInProgress } from './sign-in/sign-in-progress.service';
import { SignInModalComponent } from './sign-in/sign-in-modal.component';
import { SignInService } from './sign-in/sign-in.service';

/** Opens the sign-in as a modal over the current page. */
@Injectable({ providedIn: 'root' })
export class SignInModals {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly signIn = inject(SignInService);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly busyScreen = inject(BusyScreen);
  private readonly isAzure = inject(ENVIRONMENT).azure;
  private readonly isPersonalDevice = inject(UtilitiesService).isPersonalDevice();
  /** The open modal; a second tap waits for the same one. */
  private opened?: Promise<boolean>;

  /** Returns whether the guest is signed in afterwards. */
  open(): Promise<boolean> {
    return this.joinOpenModal(async () => {
      this.progress.reset();
      if (this.isAzure) return this.openAzurePage('get-started');
      return this.showCurrentStep();
    });
  }

  /** Like `open()`, but continues the sign-in that was open before a reload. */
  resume(): Promise<boolean> {
    return this.joinOpenModal(() => this.showCurrentStep());
  }

  private showCurrentStep(): Promise<boolean> {
    return this.show({ location: this.store.getValue().appState.selectedLocation });
  }

  /**
   * Like `open()`, but for a known phone number, so it starts with the code or the sign-up form.
   */
  openForPhone(phone: string, details: KnownDetails, isWanted: () => boolean): Promise<boolean> {
    return this.showForPhone(phone, details, { isWanted }, async (submit) => {
      const result = await this.busyScreen.showDuring(submit);
      if (result?.outcome === 'failed') await this.overlays.alertFailure(result);
    });
  }

  /**
   * Like `openForPhone()`, but offered by the app: it shows no busy screen, and no error if it
   * can't open.
   */
  offerForPhone(phone: string, details: KnownDetails, isWanted: () => boolean): Promise<boolean> {
    const opening = { isWanted, cssClass: 'aside', afterOthers: true };
    return this.showForPhone(phone, details, opening, (submit) => submit());
  }

  private showForPhone(
    phone: string,
    details: KnownDetails,
    opening: { isWanted: () => boolean; cssClass?: string },
    wait: (submit: () => Promise<SignInResult | undefined>) => Promise<unknown>,
  ): Promise<boolean> {
    return this.joinOpenModal(async () => {
      this.progress.reset();
      if (this.isAzure) return this.openAzurePage('signup');
      if (this.progress.hasPasswords) {
        this.localAppStateActions.setAuthenticationMode('signup');
        return this.show(
          { ...details, phone: formatPhone(phone) },
          { ...opening, cssClass: 'aside' },
        );
      }
      await wait(() => this.signIn.submitPhone(phoneDigits(phone)));
      if (!opening.isWanted()) this.progress.reset();
      if (this.progress.state() === 'nothing') return false;
      if (this.progress.state() === 'new') this.events.signUpStarted();
      return this.show(details, opening);
    });
  }

  /**
   * Asks new users for their favorite restaurant and birthday, except at kiosks, where others are
   * waiting.
   */
  async completeProfile(location?: Restaurant): Promise<void> {
    if (!this.progress.isNew() || !this.isPersonalDevice) return;
    this.progress.isNew.set(false);
    await this.overlays.show(
      CustomCompleteProfileComponent,
      { location },
      { backdropDismiss: false },
    );
  }

  private async show(
    known: KnownDetails,
    opening: { isWanted?: () => boolean; cssClass?: string } = {},
  ): Promise<boolean> {
    // Sign-in with Apple or Google leaves the page and has to return to it.
    this.rememberPage();
    await this.overlays.show(
      SignInModalComponent,
      { known },
      { ...opening, backdropDismiss: false },
    );
    if (this.progress.state() !== 'signed-in') {
      this.progress.reset();
      expireProviderStart();
      return false;
    }
    await this.completeProfile(known.location);
    return true;
  }

  /** The guard of the account pages redirects to Azure. */
  private async openAzurePage(form: 'get-started' | 'signup'): Promise<boolean> {
    this.rememberPage();
    await this.router.navigateByUrl(`/account/${form}`);
    return false;
  }

  private rememberPage(): void {
    this.store.dispatch(setRedirect(this.router.url));
  }

  private joinOpenModal(open: () => Promise<boolean>): Promise<boolean> {
    if (this.progress.state() === 'signed-in') return Promise.resolve(true);
    this.opened ??= open().finally(() => (this.opened = undefined));
    return this.opened;
  }
}
