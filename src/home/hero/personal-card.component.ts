import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import { ENVIRONMENT } from '../../core/config/environment';
import { ordinal } from '../../core/texts/ordinal';
import { WaitlistStatus } from '../../core/waitlist/waitlist-party';
import { CtaClickDirective } from '../../shared/events/cta-click.directive';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { greeting } from '../../shared/texts/greeting';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { GuestActivity } from './guest-activity';

/** Greets the guest, or shows their current party, order or bag with the next step. */
@Component({
  selector: 'app-personal-card',
  templateUrl: './personal-card.component.html',
  styleUrls: ['./hero-words.scss', './personal-card.component.scss'],
  imports: [CtaClickDirective, RouterLink, SvgIconComponent, TranslatePipe],
})
export class PersonalCardComponent {
  private readonly utilities = inject(UtilitiesService);

  protected readonly activity = inject(GuestActivity);
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly canFollowParty = this.utilities.canFollowParty();
  /** Phones open the app store itself, so a new tab would stay behind empty. */
  protected readonly storeTarget = this.utilities.isMobileWebPlatform() ? '_self' : '_blank';

  protected readonly name = computed(
    () => this.activity.party()?.firstName || this.activity.user()?.firstname || '',
  );

  protected readonly greeting = greeting();

  protected readonly handoff = computed(() => {
    const order = this.activity.order();
    return order && handoffFactsOf(order.deliverymode);
  });

  /** For example "9:05 AM" or "07/04, 5:30 PM". */
  protected readonly readyTime = computed(() => {
    const order = this.activity.order();
    return order?.readytime?.format(order.timemode === 'asap' ? 'h:mm A' : 'MM/DD, h:mm A');
  });

  protected readonly isTableReady = computed(
    () => this.activity.party()?.status === WaitlistStatus.TableReady,
  );
  protected readonly place = computed(() => {
    const position = this.activity.party()?.waitlist_position;
    return position && ordinal(position);
  });
}
