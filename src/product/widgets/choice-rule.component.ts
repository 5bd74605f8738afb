import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { GroupNode } from '../form/option-nodes';

/** "Choose up to 3 • 2 of 3 Selected": the limit of a group and the current count. */
@Component({
  selector: 'app-choice-rule',
  template: `
    @if (group().isInverted) {
      {{ 'Common.Labels.Product.take_out' | translate }}
    } @else {
      {{ group().howManyCanBeSelectedLabel() }}
      @if (takesSeveral() && group().chosen().length) {
        <span [class.full]="isFull()">&bull; {{ group().howManyAreSelectedLabel() }}</span>
      }
    }
  `,
  styles: `
    :host {
      color: var(--color-senary);
      font-size: var(--text-body-sm);
      line-height: var(--line-height-md);
    }

    .full {
      color: var(--color-nautical);
      font-weight: var(--font-weight-bold);
    }
  `,
  imports: [TranslatePipe],
})
export class ChoiceRuleComponent {
  readonly group = input.required<GroupNode>();

  protected readonly takesSeveral = computed(() => !this.group().rules.isSingle);
  protected readonly isFull = computed(() =>
    this.group().options.some((option) => option.disabled()),
  );
}
