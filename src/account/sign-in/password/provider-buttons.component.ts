import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { readFailure } from '../../../api/failure';
import { SocialSignIn } from '../../../api/identity/social-sign-in';
import { AuthenticationActions } from '../../../api/store-actions/authentication-actions';
import { ENVIRONMENT } from '../../../core/config/environment';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { OverlayService } from '../../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../../shared/platform/utilities.service';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { SignInProgress } from '../sign-in-progress.service';
import { AppleSignInService } from './apple-sign-in.service';
import { GoogleSignInService } from './google-sign-in.service';

/**
 * Buttons to sign in with Apple or Google instead of a password, if the build has client IDs for
 * them.
 */
@Component({
  selector: 'app-provider-buttons',
  template: `
    @if (offersApple()) {
      <button
        type="button"
        class="btn--secondary"
        [disabled]="busy() || !appleIsReady()"
        (click)="handleApple()"
      >
        <svg type="apple"></svg>
        {{ 'Account.continue_with_apple' | translate }}
      </button>
    }
    @if (offersGoogle()) {
      <div #google class="google"></div>
    }
    @if (offersApple() || offersGoogle()) {
      <p class="form__separator">{{ 'Account.or' | translate }}</p>
    }
  `,
  styleUrl: '../steps/sign-in-form.scss',
  styles: `
    :host {
      display: grid;
      gap: var(--space-standard);
    }

    :host:empty {
      display: none;
    }

    // Reserves space for Google's button, because it loads later and must not move the form.
    .google {
      display: grid;
      height: var(--touch-size);
      justify-content: center;
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class ProviderButtonsComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly utilities = inject(UtilitiesService);
  private readonly appleSignIn = inject(AppleSignInService);
  private readonly googleSignIn = inject(GoogleSignInService);
  private readonly authentication = inject(AuthenticationActions);
  private readonly progress = inject(SignInProgress);
  private readonly overlays = inject(OverlayService);

  readonly next = output();

  protected readonly busy = this.progress.busy;
  /** Never at kiosks, because Apple and Google would remember the guest's account there. */
  private readonly isPersonalDevice = this.utilities.isPersonalDevice();
  protected readonly offersApple = signal(
    !!this.environment.siwaWebClientId && this.isPersonalDevice,
  );
  protected readonly appleIsReady = signal(false);
  /** Google doesn't allow its button in apps. */
  protected readonly offersGoogle = signal(
    !!this.environment.googleOauthClientId &&
      this.isPersonalDevice &&
      !this.utilities.isMobileAppPlatform(),
  );
  private readonly google = viewChild<ElementRef<HTMLElement>>('google');

  constructor() {
    afterNextRender(() => {
      void this.prepareApple();
      void this.prepareGoogle();
    });
  }

  private async prepareApple(): Promise<void> {
    if (!this.offersApple()) return;
    const isReady = await this.appleSignIn.init().catch(() => false);
    this.appleIsReady.set(isReady);
    this.offersApple.set(isReady);
  }

  private async prepareGoogle(): Promise<void> {
    const place = this.google()?.nativeElement;
    if (!place) return;
    const signIn = (providertoken: string) =>
      void this.connect('google', async () => ({ provider: 'google', providertoken }));
    this.offersGoogle.set(await this.googleSignIn.renderButton(place, signIn));
  }

  protected handleApple(): Promise<void> {
    return this.connect('apple', () => this.appleSignIn.signIn());
  }

  private async connect(
    provider: 'apple' | 'google',
    getUser: () => Promise<SocialSignIn | undefined>,
  ): Promise<void> {
    try {
      const user = await this.progress.runExclusive(
        async (isCurrent) => {
          const source = await getUser();
          return source && this.authentication.connectWith(provider, source, isCurrent);
        },
        (user) => user && this.progress.reset(),
      );
      if (user) this.next.emit();
    } catch (failure) {
      void this.overlays.alertFailure({ message: readFailure(failure).message });
    }
  }
}
