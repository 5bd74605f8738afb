import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { renderSVG } from 'uqr';
import { SeoService } from '../../app/document/seo.service';
import { UtilitiesService } from '../../app/platform/utilities.service';
import { whileOnTop } from '../../app/shell/page-stack';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { ENVIRONMENT } from '../../core/config/environment';
import { LocalAppStateSelectors } from '../../core/state/local-app-state/local-app-state.selectors';
import { isListed } from '../../core/waitlist/waitlist-party';
import { PartyRenewal } from '../party-renewal';
import { WaitlistDetailsComponent } from './waitlist-details.component';
import { WaitlistEggwalkCycleComponent } from './waitlist-eggwalk-cycle.component';

/** Tells guests in a browser that they are in line, and invites them to follow it in the app. */
@Component({
  selector: 'app-waitlist-confirmation',
  templateUrl: './waitlist-confirmation.component.html',
  styleUrl: './waitlist-page.scss',
  imports: [IonContent, TranslatePipe, WaitlistDetailsComponent, WaitlistEggwalkCycleComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaitlistConfirmationComponent {
  private readonly router = inject(Router);
  private readonly renewal = inject(PartyRenewal);
  private readonly branchUrl = inject(ENVIRONMENT).branch.branchUrl;
  private readonly party = toSignal(inject(LocalAppStateSelectors).waitlistDetails);

  protected readonly isPhone = inject(UtilitiesService).isMobilePlatform();
  /** Opens the party in the installed app, or the store where the app is not installed. */
  protected readonly appDeepLink = computed(() => {
    const party = this.party();
    const details = {
      party_id: party?.id,
      store_id: party?.location?.id,
      first_name: party?.firstName,
      last_name: party?.lastName,
      email: party?.email,
    };
    const query = Object.entries(details).map(
      ([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`,
    );
    return `${this.branchUrl}/waitlist?${query.join('&')}`;
  });
  protected readonly qrCode = computed(
    () => `data:image/svg+xml,${encodeURIComponent(renderSVG(this.appDeepLink(), { ecc: 'M' }))}`,
  );

  constructor() {
    const [route, seoService] = [inject(ActivatedRoute), inject(SeoService)];
    const isOnTop = whileOnTop(() => {
      seoService.addSeoData(route);
      void this.renewal.renew();
    });
    effect(() => {
      // It is over, or another tab has left the line.
      if (isOnTop() && !isListed(this.party())) void this.router.navigateByUrl('/waitlist');
    });
  }
}
