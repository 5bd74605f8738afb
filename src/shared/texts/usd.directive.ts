import { computed, Directive, input } from '@angular/core';
import { formatUSD } from '../../core/money/money';

/**
 * `<strong [usd]="basket().total"></strong>` shows a sum that changes. Browsers that translate a page
 * put other texts in the place of ours, which then stay as they are: this one is none of theirs.
 */
@Directive({ selector: '[usd]', host: { translate: 'no', '[textContent]': 'text()' } })
export class UsdDirective {
  readonly usd = input.required<number>();

  protected readonly text = computed(() => formatUSD(this.usd()));
}
