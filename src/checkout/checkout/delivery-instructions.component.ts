import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { FieldErrorsComponent } from '../../app/forms/field-errors.component';
import { ProfanityFilter } from '../../app/forms/profanity-filter';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { translate } from '../../core/texts/translate';

const most = 125;

/** Asks for them; call it where services can be injected. */
export function dispatchForm() {
  const validators = [
    Validators.maxLength(most),
    Validators.pattern(/^[^<>＜＞«»]*$/),
    inject(ProfanityFilter).profanityValidator(),
  ];
  return new FormGroup({
    specialInstructions: new FormControl('', { nonNullable: true, validators }),
  });
}

/** What whoever brings the food has to know to find the door. */
@Component({
  selector: 'app-delivery-instructions',
  template: `
    @let field = form().controls.specialInstructions;
    <div class="textarea-wrapper" [class.textarea-error]="field.invalid">
      <textarea
        id="specialInstructions"
        placeholder=" "
        aria-describedby="specialInstructions-errors specialInstructions-left"
        [maxLength]="most"
        [formControl]="field"
        [class.textarea-error]="field.invalid"
      ></textarea>
      <label for="specialInstructions">
        {{ 'Common.Labels.delivery_instructions' | translate }}
      </label>
    </div>
    <div class="below">
      <app-field-errors
        id="specialInstructions-errors"
        [control]="field"
        [texts]="{
          maxlength: 'Error.special_instruction_max_length',
          pattern: 'Error.please_dont_use_symbols',
          isprofane: profane,
        }"
      />
      <p id="specialInstructions-left" class="p3">
        {{ most - field.value.length }} characters remaining
      </p>
    </div>
  `,
  styles: `
    .below {
      display: flex;
      justify-content: space-between;
      padding-top: var(--space-3xs);
      gap: var(--space-standard);
    }

    p {
      flex-shrink: 0;
      margin-left: auto;
    }
  `,
  imports: [FieldErrorsComponent, ReactiveFormsModule, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryInstructionsComponent {
  readonly form = input.required<ReturnType<typeof dispatchForm>>();

  protected readonly most = most;
  protected readonly profane = translate('Error.profane', { prefix: 'Oops: ' });
}
