import { Component, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { FieldComponent } from '../../shared/forms/field.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** A password field with a button that shows the text. */
@Component({
  selector: 'app-password-field',
  template: `
    <app-field [label]="label()" [errorTexts]="errorTexts()">
      <input
        required
        [id]="name()"
        [type]="isVisible() ? 'text' : 'password'"
        [attr.autocomplete]="autocomplete()"
        [formControl]="control()"
      />
      <button
        type="button"
        [attr.aria-label]="
          (isVisible() ? 'Common.Labels.hide_password' : 'Common.Labels.show_password') | translate
        "
        (click)="isVisible.set(!isVisible())"
      >
        <svg class="icon-size--base" [type]="isVisible() ? '16-hide' : '16-show'"></svg>
      </button>
    </app-field>
  `,
  styles: `
    input {
      padding-right: 48px;
    }

    button {
      position: absolute;
      top: 0;
      right: 0;
      width: 48px;
      height: 100%;
      color: var(--color-twilight);
    }
  `,
  imports: [FieldComponent, ReactiveFormsModule, SvgIconComponent, TranslatePipe],
})
export class PasswordFieldComponent {
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  readonly control = input.required<FormControl<string>>();
  readonly autocomplete = input<'current-password' | 'new-password'>('new-password');
  readonly errorTexts = input<Record<string, string>>({});

  protected readonly isVisible = signal(false);
}
