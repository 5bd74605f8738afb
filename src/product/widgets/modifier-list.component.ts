import { Component, input, output } from '@angular/core';
import type { GroupNode, OptionNode } from '../form/option-nodes';
import { ChoiceNotesComponent } from './choice-notes.component';
import { ChoiceTagComponent } from './choice-tag.component';
import { newGroupName } from './new-group-name';
import { OptionCardComponent, OptionCount } from './option-card.component';
import { OptionSwitchComponent } from './option-switch.component';

/** A vertical list of options. Nested groups appear below their chosen option. */
@Component({
  selector: 'app-modifier-list',
  templateUrl: './modifier-list.component.html',
  styleUrl: './modifier-list.component.scss',
  imports: [ChoiceNotesComponent, ChoiceTagComponent, OptionCardComponent, OptionSwitchComponent],
})
export class ModifierListComponent {
  readonly group = input.required<GroupNode>();
  readonly tapped = output<OptionNode>();
  readonly counted = output<OptionCount>();

  protected readonly name = newGroupName();
}
