import { Component, computed, ElementRef, input, model, signal, viewChild } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { getFormattedWaitTime } from '../../core/waitlist/wait-time';
import { phoneLabel } from '../../shared/forms/phone';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** A card for the party size, with the estimated wait. Its back explains the waitlist. */
@Component({
  selector: 'app-waitlist-party',
  templateUrl: './waitlist-party.component.html',
  styleUrl: './waitlist-party.component.scss',
  imports: [CustomQuantitySelectorComponent, SvgIconComponent, TranslatePipe],
  host: { '[class.flipped]': 'isFlipped()' },
})
export class WaitlistPartyComponent {
  readonly restaurant = input.required<Restaurant>();
  /** The restaurant as just loaded, because only that has the current wait time. */
  readonly latest = input<Restaurant>();
  readonly size = model.required<number>();

  private readonly info = viewChild.required<ElementRef<HTMLElement>>('info');
  private readonly gotIt = viewChild.required<ElementRef<HTMLElement>>('gotIt');

  /** Larger parties have to call the restaurant. */
  protected readonly most = 12;
  protected readonly isFlipped = signal(false);
  protected readonly telephone = computed(() => phoneLabel(this.restaurant().telephone));
  protected readonly waitTime = computed(() => {
    const restaurant = this.latest();
    return restaurant && getFormattedWaitTime(restaurant, this.size());
  });

  protected flipCard(): void {
    this.isFlipped.update((isFlipped) => !isFlipped);
    const next = this.isFlipped() ? this.gotIt() : this.info();
    // The other side is inert, and can't have the focus, until the next render.
    setTimeout(() => next.nativeElement.focus({ preventScroll: true }));
  }
}
