import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

@Component({
  selector: 'app-for-you',
  template: `<ion-content><h1 class="page-title h2">For You</h1></ion-content>`,
  styles: `
    h1 {
      padding: var(--space-lg) var(--page-margin);
    }
  `,
  imports: [IonContent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ForYouComponent {}
