/*
 * Shows browser guests the state of their party and leads them to the phone app. Everything
 * displayed is computed from the party in the local app state: the link takes its details from the
 * party, and the QR code encodes that link, so a change to the party updates both. While the guest
 * is on this page, it refreshes the party at the start and whenever the page becomes visible
 * again. A refresh that ends the party shows a toast, and whileOnWaitlist() opens the form.
 */
import { Component, computed, DOCUMENT, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { fromEvent } from 'rxjs';
import { renderSVG } from 'uqr';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { WaitlistStatus } from '../../core/waitlist/waitlist-party';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';
import { PartyRefresh } from '../party-refresh';
import { WaitlistDetailsComponent } from './waitlist-details.component';
import { WaitlistEggwalkCycleComponent } from './waitlist-eggwalk-cycle.component';
import { whileOnWaitlist } from './while-on-waitlist';

/**
 * The status page of the party in browsers. Invites guests to the phone app, which shows their
 * place.
 */
@Component({
  selector: 'app-waitlist-confirmation',
  templateUrl: './waitlist-confirmation.component.html',
  styleUrl: './waitlist-page.scss',
  imports: [
    CustomFooterComponent,
    IonContent,
    SvgIconComponent,
    TranslatePipe,
    WaitlistDetailsComponent,
    WaitlistEggwalkCycleComponent,
  ],
})
export class WaitlistConfirmationComponent {
  private readonly toasts = inject(ToastService);
  private readonly partyRefresh = inject(PartyRefresh);
  private readonly branchUrl = inject(ENVIRONMENT).branch.branchUrl;
  private readonly party = inject(StoreHandle).localAppState.waitlistDetails;

  protected readonly isTableReady = computed(
    () => this.party()?.status === WaitlistStatus.TableReady,
  );
  protected readonly isPhone = inject(UtilitiesService).isMobilePlatform();
  /** A link that opens the party in the phone app, or the app store if the app isn't installed. */
  protected readonly appDeepLink = computed(() => {
    const party = this.party();
    // All five names stay in the link even if the party lacks a value. A party with the id pa-1
    // and no email gives "party_id=pa-1" and an empty "email=".
    const details = {
      party_id: party?.id,
      store_id: party?.location?.id,
      first_name: party?.firstName,
      last_name: party?.lastName,
      email: party?.email,
    };
    // Encoding keeps a character such as & in a name from starting a new parameter. Without the
    // fallback, a missing value would be sent as the word "undefined".
    const query = Object.entries(details).map(
      ([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`,
    );
    return `${this.branchUrl}/waitlist?${query.join('&')}`;
  });
  /**
   * The SVG is percent-encoded because a raw # would cut off the data URL.
   */
  protected readonly qrCode = computed(
    () => `data:image/svg+xml,${encodeURIComponent(renderSVG(this.appDeepLink(), { ecc: 'M' }))}`,
  );

  constructor() {
    describePage();
    // Injected here because inject() works only during construction, and the callback below may
    // run later.
    const document = inject(DOCUMENT);
    whileOnWaitlist(() => {
      void this.refreshParty();
      // The party may have changed while the page was hidden, or in another tab.
      const shown = fromEvent(document, 'visibilitychange').subscribe(
        () => document.hidden || void this.refreshParty(),
      );
      // Without this, the listener on the document would outlive the page and keep refreshing the
      // party.
      return () => shown.unsubscribe();
    });
  }

  private async refreshParty(): Promise<void> {
    const hasEnded = await this.partyRefresh.refreshParty();
    if (hasEnded) this.toasts.presentToast(translate('Waitlist.left'));
  }
}
