import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { getFormattedWaitTime } from '../../core/waitlist/wait-time';
import { phoneLabel } from '../../shared/forms/phone';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** How many they are, with an egg for each, and how long so many wait here; its back tells what a wait list is. */
@Component({
  selector: 'app-waitlist-party',
  templateUrl: './waitlist-party.component.html',
  styleUrl: './waitlist-party.component.scss',
  imports: [CustomQuantitySelectorComponent, SvgIconComponent, TranslatePipe],
  host: { '[class.flipped]': 'isFlipped()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaitlistPartyComponent {
  readonly restaurant = input.required<Restaurant>();
  /** The same as it stands now: only that knows how long the wait is today. */
  readonly latest = input<Restaurant>();
  readonly size = model.required<number>();

  private readonly info = viewChild.required<ElementRef<HTMLElement>>('info');
  private readonly gotIt = viewChild.required<ElementRef<HTMLElement>>('gotIt');

  /** Larger parties call. */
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
    // The side that turns up can have the focus only then.
    setTimeout(() => next.nativeElement.focus({ preventScroll: true }));
  }
}
