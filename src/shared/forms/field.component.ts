import { AfterContentInit, Component, contentChild, ElementRef, input } from '@angular/core';
import { NgControl } from '@angular/forms';
import { TranslatePipe } from '../texts/translate.pipe';
import { FieldErrorsComponent } from './field-errors.component';

/**
 * A field with its label, its hint and, once the guest has left it, its errors:
 *
 *     <app-field label="Common.Labels.Email" [errorTexts]="{ required: 'Error…' }">
 *       <input id="email" type="email" formControlName="email" />
 *     </app-field>
 *
 * A hint elsewhere on the page is linked to the field by its ID, here "email-hint".
 */
@Component({
  selector: 'app-field',
  template: `
    @let id = input().nativeElement.id;
    <div class="input-wrapper">
      <ng-content />
      <label [for]="id">{{ label() | translate }}</label>
    </div>
    <app-field-errors [id]="id + '-errors'" [control]="control().control!" [texts]="errorTexts()" />
    @if (hint()) {
      <p class="p3" [id]="id + '-hint'">{{ hint() | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .p3 {
      padding-top: var(--space-3xs);
    }
  `,
  imports: [FieldErrorsComponent, TranslatePipe],
})
export class FieldComponent implements AfterContentInit {
  readonly label = input.required<string>();
  readonly errorTexts = input<Record<string, string>>({});
  readonly hint = input('');

  protected readonly control = contentChild.required(NgControl);
  protected readonly input = contentChild.required(NgControl, {
    read: ElementRef<HTMLInputElement>,
  });

  ngAfterContentInit(): void {
    const input = this.input().nativeElement;
    // The styles use the placeholder to detect an empty field, in which the label takes its place.
    input.placeholder = ' ';
    input.setAttribute('aria-describedby', `${input.id}-hint ${input.id}-errors`);
  }
}
