import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

@Component({
  selector: 'app-for-you',
  template: `
    <ion-content>
      <h1 class="page-title h2">{{ 'Common.Labels.for_you' | translate }}</h1>
    </ion-content>
  `,
  styles: `
    h1 {
      padding: var(--space-lg) var(--page-margin);
    }
  `,
  imports: [IonContent, TranslatePipe],
})
export class ForYouComponent {}
