import { Component, ElementRef, inject, input, signal } from '@angular/core';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { GroupNode } from '../form/option-nodes';
import type { ProductForm } from '../form/product-form';
import { ChoiceRuleComponent } from './choice-rule.component';
import { ChoiceTagComponent } from './choice-tag.component';
import { ModifierGridComponent } from './modifier-grid.component';
import { ModifierListComponent } from './modifier-list.component';
import { OptionsModal } from './options-modal.service';

/** A modal with option groups. Closes with true if the guest saves the changes. */
@Component({
  selector: 'app-modifier-modal',
  templateUrl: './modifier-modal.component.html',
  styleUrl: './modifier-modal.component.scss',
  imports: [
    ChoiceRuleComponent,
    ChoiceTagComponent,
    GenericModalComponent,
    ModifierGridComponent,
    ModifierListComponent,
    TranslatePipe,
  ],
  host: { '[class.shows-missing]': 'showsMissing()' },
})
export class ModifierModalComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly optionsModal = inject(OptionsModal);

  readonly form = input.required<ProductForm>();
  readonly title = input.required<string>();
  readonly groups = input.required<readonly GroupNode[]>();
  readonly close = input.required<(keep?: boolean) => void>();

  protected readonly showsMissing = signal(false);

  protected save(): void {
    const missing = this.groups().find((group) => group.incompleteGroups().length);
    if (!missing) return this.close()(true);
    this.showsMissing.set(true);
    this.element.querySelector<HTMLElement>(`[data-group="${missing.id}"] input`)?.focus();
  }
}
