import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ChangePasswordComponent } from './change-password.component';
import { ForgotPasswordComponent } from './forgot-password.component';
import { ResetPasswordComponent } from './reset-password.component';

/**
 * The page for passwords: change it, request a reset e-mail, or set a new one after following its
 * link.
 */
@Component({
  selector: 'app-custom-forgot-password-page',
  template: `
    <ion-content>
      <div class="page">
        <div class="card">
          @if (link.verification_token && canReset && !hasForgotten()) {
            <app-reset-password
              [verificationToken]="link.verification_token"
              [userId]="link.user_id"
              (newLinkRequested)="hasForgotten.set(true)"
            />
          } @else if (user() && !hasForgotten()) {
            <app-change-password />
            <button type="button" class="linkbtn--sm" (click)="hasForgotten.set(true)">
              {{ 'Account.forgot_password' | translate }}?
            </button>
          } @else {
            <app-forgot-password [introduction]="introduction" />
          }
        </div>
      </div>
      <app-custom-footer />
    </ion-content>
  `,
  styleUrl: '../sign-in/sign-in-page.component.scss',
  styles: `
    .page {
      background-image: url('/assets/images/default/login-bg.jpg');
    }

    button {
      display: flex;
      min-height: var(--touch-size);
      margin: var(--space-standard) auto 0;
    }
  `,
  imports: [
    ChangePasswordComponent,
    CustomFooterComponent,
    ForgotPasswordComponent,
    IonContent,
    ResetPasswordComponent,
    TranslatePipe,
  ],
})
export class CustomForgotPasswordPageComponent {
  protected readonly user = inject(StoreHandle).appState.authentication;
  protected readonly hasForgotten = signal(false);
  /** The token and user from the link in the reset e-mail, if the guest followed one. */
  protected readonly link: { verification_token?: string; user_id?: string } =
    inject(Router).currentNavigation()?.extras.state ?? {};
  /** Users of the ordering platform reset their password on its own site. */
  protected readonly canReset = inject(CuvelSSOProvider).getProvider() !== 'OLO';
  protected readonly introduction =
    this.link.verification_token && !this.canReset
      ? 'Account.reset_link_elsewhere'
      : 'Account.forgot_password_body_text';

  constructor() {
    describePage();
  }
}
