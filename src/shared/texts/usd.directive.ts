import { computed, Directive, input } from '@angular/core';
import { formatUSD } from '../../core/money/money';

/**
 * `<strong [usd]="basket().total"></strong>` shows an amount that can change. Browsers that
 * translate the page would replace the text node, which then no longer updates, so translation is
 * off.
 */
@Directive({ selector: '[usd]', host: { translate: 'no', '[textContent]': 'text()' } })
export class UsdDirective {
  readonly usd = input.required<number>();

  protected readonly text = computed(() => formatUSD(this.usd()));
}
