import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { GroupNode, OptionNode } from '../form/option-nodes';
import { ChoiceNotesComponent } from './choice-notes.component';
import { OptionCardComponent } from './option-card.component';
import { newGroupName } from './new-group-name';

/** Options as picture cards side by side. */
@Component({
  selector: 'app-modifier-grid',
  template: `
    <div class="cards" [class.many]="group().options.length >= 6">
      @for (option of group().options; track option.id) {
        <app-option-card tile [option]="option" [name]="name" (tapped)="tapped.emit($event)" />
      }
    </div>
    <app-choice-notes [group]="group()" />
  `,
  styles: `
    .cards {
      display: grid;
      gap: var(--space-xs);
      grid-template-columns: repeat(2, minmax(0, 1fr));
    }

    .many {
      grid-template-columns: repeat(3, minmax(0, 1fr));
    }
  `,
  imports: [ChoiceNotesComponent, OptionCardComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModifierGridComponent {
  readonly group = input.required<GroupNode>();
  readonly tapped = output<OptionNode>();

  protected readonly name = newGroupName();
}
