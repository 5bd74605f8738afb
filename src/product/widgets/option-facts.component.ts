import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { formatPriceChange } from '../../core/money/money';
import { translate } from '../../core/texts/translate';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { caloriesOf } from '../form/nutrition';
import type { OptionNode } from '../form/option-nodes';

/** "160 cals  +$2.50": what an option adds, and how much of it there is. */
@Component({
  selector: 'app-option-facts',
  template: `
    @if (areCaloriesKnown()) {
      <span>{{ 'Common.Labels.Product.cals' | translate: { calories: calories() } }}</span>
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
  imports: [SvgIconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptionFactsComponent {
  readonly option = input.required<OptionNode>();

  protected readonly formatPriceChange = formatPriceChange;
  protected readonly calories = computed(() => caloriesOf(this.option()));
  /** Those of "Toast" come with the bread that is chosen below it. */
  protected readonly areCaloriesKnown = computed(
    () => this.calories() > 0 || !this.option().groups.length,
  );
  /** How much it has of what a group shares out. */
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
