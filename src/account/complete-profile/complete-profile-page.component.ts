import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { describePage } from '../../shared/document/describe-page';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { WayBack } from '../sign-in/way-back.service';
import { CustomCompleteProfileComponent } from './custom-complete-profile.component';

/** The questions of `CustomCompleteProfileComponent` as a page of their own. */
@Component({
  selector: 'app-complete-profile-page',
  template: `
    <ion-content>
      <h1 class="visually-hidden">{{ 'Account.complete_profile' | translate }}</h1>
      <div class="page"><app-custom-complete-profile class="card" [close]="close" /></div>
    </ion-content>
  `,
  styleUrl: '../sign-in/sign-in-page.component.scss',
  styles: `
    .page {
      background-image: url('/assets/images/default/signup-bg.jpg');
    }

    .card {
      padding: var(--space-xs) 0;
    }
  `,
  imports: [CustomCompleteProfileComponent, IonContent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CompleteProfilePageComponent {
  private readonly wayBack = inject(WayBack);

  protected readonly close = () => void this.wayBack.go();

  constructor() {
    describePage();
  }
}
