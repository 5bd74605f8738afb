import { computed, Directive, input } from '@angular/core';
import { formatUSD } from '../../core/money/money';

/**
 * `<strong [usd]="basket().total"></strong>` shows an amount that can change. Translation is off,
 * because a browser that translates the page would translate each new amount.
 */
@Directive({ selector: '[usd]', host: { translate: 'no', '[textContent]': 'text()' } })
export class UsdDirective {
  readonly usd = input.required<number>();

  protected readonly text = computed(() => formatUSD(this.usd()));
}
