/*
 * Builds the form for a guest's delivery instructions and shows it as a textarea with its errors
 * and a count of the characters left. The form is created by `createInstructionsForm()` and passed
 * in, so the text outlives this component and its owner can fill or check it. `left` follows
 * whichever form is passed in: it starts from the form's current value, because `valueChanges`
 * reports only later changes, so a text of 20 characters gives 125 - 20 = 105. Until its first
 * value arrives, the template shows the full limit.
 */
import { Component, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { map, startWith, switchMap } from 'rxjs';
import { translate } from '../../core/texts/translate';
import { FieldErrorsComponent } from '../../shared/forms/field-errors.component';
import { ProfanityFilter } from '../../shared/forms/profanity-filter';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/**
 * The validator, the textarea and the counter share this limit, so they can't disagree.
 */
const maxLength = 125;

/** Creates the form. Call it in an injection context. */
export function createInstructionsForm() {
  // The textarea's own limit only stops typing, so the validator also covers text set by code,
  // such as saved instructions. The pattern accepts empty text and line breaks, but no angle
  // brackets or guillemets anywhere.
  const validators = [
    Validators.maxLength(maxLength),
    Validators.pattern(/^[^<>＜＞«»]*$/),
    inject(ProfanityFilter).profanityValidator(),
  ];
  // Because of `nonNullable`, a reset gives '' instead of null, which the counter couldn't
  // measure.
  return new FormGroup({
    specialInstructions: new FormControl('', { nonNullable: true, validators }),
  });
}

@Component({
  selector: 'app-delivery-instructions',
  template: `
    @let field = form().controls.specialInstructions;
    @let isWrong = field.invalid && field.touched;
    <label for="specialInstructions">
      {{ 'Common.Labels.delivery_instructions' | translate }}
    </label>
    @if (saveError(); as error) {
      <div class="input-helper--error" role="alert">{{ error }}</div>
    }
    <div class="textarea-wrapper">
      <textarea
        id="specialInstructions"
        aria-describedby="specialInstructions-errors specialInstructions-left"
        [maxLength]="maxLength"
        [formControl]="field"
        [class.textarea-error]="isWrong"
        [attr.aria-invalid]="isWrong"
      ></textarea>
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
        {{ 'Common.Labels.Product.characters_left' | translate: { count: left() ?? maxLength } }}
      </p>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-xs);
    }

    /* Its label is too long to float in the box. */
    .textarea-wrapper {
      &::before {
        content: none;
      }

      > textarea {
        height: 5rem;
        padding: var(--space-sm) var(--space-standard);
      }
    }

    .below {
      display: flex;
      justify-content: space-between;
      gap: var(--space-standard);
    }

    p {
      flex-shrink: 0;
      margin-left: auto;
    }
  `,
  imports: [FieldErrorsComponent, ReactiveFormsModule, TranslatePipe],
})
export class DeliveryInstructionsComponent {
  readonly form = input.required<ReturnType<typeof createInstructionsForm>>();
  /** Why the instructions couldn't be saved. */
  readonly saveError = input<string>();

  /**
   * The template can only read members of the class, not the constant of the file.
   */
  protected readonly maxLength = maxLength;
  /** Also updates when the address loads with saved instructions. */
  protected readonly left = toSignal(
    toObservable(this.form).pipe(
      switchMap(({ valueChanges, value }) => valueChanges.pipe(startWith(value))),
      map(({ specialInstructions = '' }) => maxLength - specialInstructions.length),
    ),
  );
  /**
   * Translated here because it needs a prefix filled in, while the other error texts are passed as
   * plain keys.
   */
  protected readonly profane = translate('Error.profane', {
    prefix: translate('Error.profane_prefix'),
  });
}
