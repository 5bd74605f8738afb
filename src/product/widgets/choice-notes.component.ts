import { Component, computed, input } from '@angular/core';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import type { GroupNode, OptionNode } from '../form/option-nodes';

/** Shows the disclaimers of the options that the product contains. */
@Component({
  selector: 'app-choice-notes',
  template: `
    @for (note of notes(); track note) {
      <p><svg type="16-info" class="icon-size--base"></svg> {{ note }}</p>
    }
  `,
  styles: `
    p {
      display: flex;
      align-items: center;
      padding-top: var(--space-xs);
      color: var(--color-senary);
      font-size: var(--text-body-sm);
      gap: var(--space-2xs);
    }
  `,
  imports: [SvgIconComponent],
})
export class ChoiceNotesComponent {
  readonly group = input.required<GroupNode>();

  protected readonly notes = computed(() =>
    this.group()
      .options.filter((option) => option.isIncluded())
      .flatMap((option) => [option, ...switchedOn(option)])
      .map((option) => option.findMetadataValue('disclaimer'))
      .filter(Boolean),
  );
}

/** Returns the chosen options of switches, which have no list that could show their notes. */
function switchedOn({ groups }: OptionNode): OptionNode[] {
  return groups.filter(({ isSwitch }) => isSwitch).flatMap((group) => group.chosen());
}
