import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { GroupNode, OptionNode } from '../form/option-nodes';

/** A banner for add-ons, which are chosen in a modal. Lists the chosen ones. */
@Component({
  selector: 'app-modifier-addons',
  template: `
    @for (option of group().options; track option.id) {
      @let extras = option.selected() ? option.subText() : '';
      <div class="card" [class.selected-addons]="extras">
        <div>
          <h2 class="h7">
            {{
              (extras
                ? 'Common.Labels.Product.Addons.selected_title'
                : 'Common.Labels.Product.Addons.banner_title'
              ) | translate
            }}
          </h2>
          @if (extras) {
            <p>{{ extras }}</p>
          }
        </div>
        <button type="button" class="btn--secondary" (click)="tapped.emit(option)">
          {{
            (extras ? 'Common.Labels.Edit' : 'Common.Labels.Product.Addons.button_label')
              | translate
          }}
        </button>
      </div>
    }
  `,
  styleUrl: './modifier-addons.component.scss',
  imports: [TranslatePipe],
})
export class ModifierAddonsComponent {
  readonly group = input.required<GroupNode>();
  readonly tapped = output<OptionNode>();
}
