import { Component, computed, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { map, startWith, switchMap } from 'rxjs';
import { TranslatePipe } from '../texts/translate.pipe';

/**
 * Shows the errors of a field once the guest has left it:
 * `<app-field-errors id="email-errors" [control]="email" [texts]="{ required: 'Error…' }" />`.
 * An error whose value is a text needs no entry in `texts`.
 */
@Component({
  selector: 'app-field-errors',
  template: `
    @for (text of shown(); track text) {
      <p class="input-helper--error">{{ text | translate }}</p>
    }
  `,
  imports: [TranslatePipe],
  host: { 'aria-live': 'polite' },
})
export class FieldErrorsComponent {
  readonly control = input.required<AbstractControl>();
  readonly texts = input<Record<string, string>>({});

  private readonly errors = toSignal(
    toObservable(this.control).pipe(
      switchMap((control) =>
        control.events.pipe(
          startWith(undefined),
          map(() => (control.touched && control.dirty && control.errors) || {}),
        ),
      ),
    ),
    { initialValue: {} },
  );

  protected readonly shown = computed(() => {
    const texts = Object.entries(this.errors()).map(([error, details]) =>
      typeof details === 'string' ? details : this.texts()[error],
    );
    return [...new Set(texts.filter((text) => text !== undefined))];
  });
}
