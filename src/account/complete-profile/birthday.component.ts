import { Component, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { BirthdayFieldDirective, birthdayValidator } from '../../shared/forms/birthday';
import { FieldComponent } from '../../shared/forms/field.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** An optional field for a birthday, as "MM/DD". */
@Component({
  selector: 'app-birthday',
  templateUrl: './birthday.component.html',
  styleUrl: '../sign-in/steps/sign-in-form.scss',
  styles: `
    .linkbtn--sm {
      justify-self: center;
    }
  `,
  imports: [
    AnimationComponent,
    BirthdayFieldDirective,
    FieldComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
})
export class BirthdayComponent {
  readonly birthdayEnter = output<string | undefined>();

  protected readonly birthdayForm = new FormGroup({
    birthdayDate: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, birthdayValidator()],
    }),
  });
  protected readonly status = toSignal(this.birthdayForm.statusChanges);

  protected onSubmit(): void {
    const { value, valid } = this.birthdayForm.controls.birthdayDate;
    if (valid) this.birthdayEnter.emit(value);
  }
}
