import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { getFormattedWaitTime } from '../../core/waitlist/wait-time';
import { phoneLabel } from '../../shared/forms/phone';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** How many they are, with an egg for each, and how long so many wait here. */
@Component({
  selector: 'app-waitlist-party',
  template: `
    <img [src]="'/assets/images/carton-eggs-' + size() + '.webp'" alt="" width="240" height="160" />
    <div class="size">
      <app-custom-quantity-selector
        productName="Party size"
        [value]="size()"
        [max]="most"
        [delete]="false"
        (valueChanged)="size.set($event.value)"
      />
      <span>{{ 'Waitlist.guests' | translate }}</span>
    </div>
    @if (size() === most) {
      <p class="p2">
        {{ 'Waitlist.for_groups_larger' | translate }}
        <a [href]="'tel:' + restaurant().telephone">{{ telephone() }}</a>.
      </p>
    }
    <p aria-live="polite">
      {{ 'Waitlist.est_wait_time' | translate }}: <strong>{{ waitTime() }}</strong>
    </p>
  `,
  styleUrl: './waitlist-party.component.scss',
  imports: [CustomQuantitySelectorComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaitlistPartyComponent {
  readonly restaurant = input.required<Restaurant>();
  readonly size = model.required<number>();

  /** Larger parties call. */
  protected readonly most = 12;
  protected readonly telephone = computed(() => phoneLabel(this.restaurant().telephone));
  protected readonly waitTime = computed(() =>
    getFormattedWaitTime(this.restaurant(), this.size()),
  );
}
