import { DatePipe } from '@angular/common';
import { Component, input, output } from '@angular/core';
import type { CarouselOptions } from '../../shared/carousel/carousel-options';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Carousel settings: part of a third card shows that there are more. */
export const discountCards: CarouselOptions = {
  slidesToShow: 2.15,
  gap: 8,
  nativeTouch: true,
  responsive: [{ breakpoint: 1024, settings: { arrows: true } }],
};

/** A discount that the guest can apply to the bag and remove again. */
@Component({
  selector: 'app-discount-card',
  templateUrl: './discount-card.component.html',
  styleUrl: './discount-card.component.scss',
  imports: [CustomQuantitySelectorComponent, DatePipe, SvgIconComponent, TranslatePipe],
  host: { class: 'card selectable', '[class.selected]': 'count() > 0' },
})
export class DiscountCardComponent {
  readonly name = input.required<string>();
  readonly picture = input<string | null>();
  readonly expires = input<string | null>();
  readonly hasEnded = input(false);
  /** How many times it is applied. */
  readonly count = input(0);
  /** It can be applied more than once. */
  readonly countable = input(false);
  readonly disabled = input(false);

  readonly countChange = output<number>();
}
