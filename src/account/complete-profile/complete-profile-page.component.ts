import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { SeoService } from '../../app/document/seo.service';
import { whileOnTop } from '../../app/shell/page-stack';
import { WayBack } from '../sign-in/way-back.service';
import { CustomCompleteProfileComponent } from './custom-complete-profile.component';

/** The same questions as a page of their own. */
@Component({
  selector: 'app-complete-profile-page',
  template: `
    <ion-content>
      <div class="page"><app-custom-complete-profile class="card" [close]="close" /></div>
    </ion-content>
  `,
  styles: `
    .page {
      display: grid;
      padding: var(--space-md) 0;
      justify-content: center;
    }
  `,
  imports: [CustomCompleteProfileComponent, IonContent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CompleteProfilePageComponent {
  private readonly wayBack = inject(WayBack);

  protected readonly close = () => void this.wayBack.go();

  constructor() {
    const [route, seoService] = [inject(ActivatedRoute), inject(SeoService)];
    whileOnTop(() => seoService.addSeoData(route));
  }
}
