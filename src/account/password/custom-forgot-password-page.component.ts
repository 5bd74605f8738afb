import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { describePage } from '../../app/document/describe-page';
import { CustomFooterComponent } from '../../app/footer/custom-footer.component';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { ENVIRONMENT } from '../../core/config/environment';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { ChangePasswordComponent } from './change-password.component';
import { ForgotPasswordComponent } from './forgot-password.component';

/** For accounts that have a password: another one for who is signed in, a way to one for all. */
@Component({
  selector: 'app-custom-forgot-password-page',
  template: `
    <ion-content>
      <div class="page">
        <div class="card">
          @if (user() && !hasForgotten()) {
            <app-change-password />
            <button type="button" class="linkbtn--sm" (click)="hasForgotten.set(true)">
              {{ 'Account.forgot_password' | translate }}?
            </button>
          } @else {
            <app-forgot-password />
          }
        </div>
      </div>
      @if (environment.showComponentFooter) {
        <app-custom-footer />
      }
    </ion-content>
  `,
  styleUrl: '../sign-in/sign-in-page.component.scss',
  styles: `
    .page {
      background-image: url('/assets/images/default/login-bg.jpg');
    }

    button {
      display: flex;
      min-height: 44px;
      margin: var(--space-standard) auto 0;
    }
  `,
  imports: [
    ChangePasswordComponent,
    CustomFooterComponent,
    ForgotPasswordComponent,
    IonContent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomForgotPasswordPageComponent {
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly user = toSignal(inject(AppStateSelectors).authentication);
  protected readonly hasForgotten = signal(false);

  constructor() {
    describePage();
  }
}
