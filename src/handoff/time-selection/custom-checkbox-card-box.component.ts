import { Component, input, output } from '@angular/core';

/** A radio button as a large card, with space for more content. */
@Component({
  selector: 'app-custom-checkbox-card-box',
  template: `
    <label class="radio-wrapper">
      <input
        type="radio"
        [name]="name()"
        [value]="value()"
        [checked]="checked()"
        [disabled]="disabled()"
        (change)="selected.emit()"
      />
      <span class="radio-wrapper__check"><span class="radio-wrapper__check__dot"></span></span>
      <span class="label">{{ label() }}</span>
      <span class="description">{{ description() }}</span>
    </label>
    <ng-content />
  `,
  styleUrl: './custom-checkbox-card-box.component.scss',
  host: {
    class: 'card selectable',
    '[class.selected]': 'checked() && !disabled()',
    '[class.disabled]': 'disabled()',
  },
})
export class CustomCheckboxCardBoxComponent {
  readonly name = input.required<string>();
  readonly value = input.required<string>();
  readonly label = input.required<string>();
  readonly description = input('');
  readonly checked = input(false);
  readonly disabled = input(false);
  readonly selected = output();
}
