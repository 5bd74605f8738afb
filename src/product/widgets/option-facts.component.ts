import { Component, computed, input } from '@angular/core';
import { formatPriceChange } from '../../core/money/money';
import { translate } from '../../core/texts/translate';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { caloriesOf } from '../form/nutrition';
import type { OptionNode } from '../form/option-nodes';

/** "160 cals  +$2.50": the calories, price and share of an option. */
@Component({
  selector: 'app-option-facts',
  template: `
    @if (calories(); as calories) {
      <span>{{ calories }}</span>
    }
    @if (option().price(); as price) {
      <strong translate="no">{{ formatPriceChange(price) }}</strong>
    }
    @if (share()) {
      <strong>{{ share() }}</strong>
    }
    @if (option().findMetadataValue('disclaimer')) {
      <svg type="16-info" class="icon-size--base"></svg>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex-wrap: wrap;
      align-items: center;
      color: var(--color-senary);
      font-size: var(--text-body-sm);
      gap: 0 var(--space-xs);
      line-height: var(--line-height-md);
    }

    strong {
      color: var(--color-nautical);
      font-weight: var(--font-weight-bold);
    }
  `,
  imports: [SvgIconComponent],
})
export class OptionFactsComponent {
  readonly option = input.required<OptionNode>();

  protected readonly formatPriceChange = formatPriceChange;
  protected readonly calories = computed(() => {
    const { groups } = this.option();
    const calories = caloriesOf(this.option());
    // "Toast" has no calories of its own: they come from the bread chosen below it.
    const isKnown = calories !== undefined && (calories > 0 || !groups.length);
    return isKnown ? translate('Common.Labels.Product.cals', { calories }) : '';
  });
  /** The option's share of a fixed total: "Half", "Whole" or a fraction. */
  protected readonly share = computed(() => {
    const { group, quantity } = this.option();
    const { sharing, total } = group.rules;
    const count = quantity();
    if (!sharing || !count) return '';
    if (total.most !== 2) {
      return translate('Common.Labels.Product.share', { count, total: total.most });
    }
    return translate(count === 2 ? 'Common.Labels.Product.whole' : 'Common.Labels.Product.half');
  });
}
