import { booleanAttribute, Component, input, output } from '@angular/core';
import type { GroupNode, OptionNode } from '../form/option-nodes';
import { ChoiceNotesComponent } from './choice-notes.component';
import { OptionCardComponent } from './option-card.component';
import { newGroupName } from './new-group-name';

@Component({
  selector: 'app-modifier-grid',
  template: `
    <div class="cards" [class.many]="group().options.length >= 6">
      @for (option of group().options; track option.id) {
        <app-option-card
          tile
          [option]="option"
          [name]="name"
          (tapped)="tapped.emit($event)"
          (click)="center($event)"
        />
      }
    </div>
    <app-choice-notes [group]="group()" />
  `,
  styleUrl: './modifier-grid.component.scss',
  imports: [ChoiceNotesComponent, OptionCardComponent],
  host: { '[class.row]': 'row()' },
})
export class ModifierGridComponent {
  readonly group = input.required<GroupNode>();
  /** On phones, puts the cards in one row that scrolls sideways. */
  readonly row = input(false, { transform: booleanAttribute });
  readonly tapped = output<OptionNode>();

  protected readonly name = newGroupName();

  /** Scrolls the tapped card to the middle of the row, so that its neighbors are visible. */
  protected center({ currentTarget }: Event): void {
    const card = currentTarget as HTMLElement;
    const row = card.parentElement!;
    row.scrollLeft = card.offsetLeft - (row.clientWidth - card.clientWidth) / 2;
  }
}
