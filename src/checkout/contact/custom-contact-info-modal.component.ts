/*
 * Shows the contact fields in a modal, filled from `formData`, and ends by calling the `close`
 * function it was given. Saving passes the edited contact, and the close button passes nothing, so
 * the caller can tell the two apart. Invalid input keeps the modal open.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  OnInit,
} from '@angular/core';
import { scrollToFirstInvalidControl } from '../../app/forms/first-invalid-control';
import { GenericModalComponent } from '../../app/overlays/generic-modal.component';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { ContactFieldsComponent } from './contact-fields.component';
import { Contact, contactForm } from './contact-form';

/** Changes who gets an order. It works on a copy, which it answers when the guest saves. */
@Component({
  selector: 'app-custom-contact-info-modal',
  template: `
    <app-generic-modal
      title="Common.Labels.Contact_Information"
      [showBack]="false"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />

    <ng-template #content>
      <form novalidate (submit)="onSave($event)">
        <app-contact-fields [form]="contactForm" />
        <button type="submit" class="btn--primary">{{ 'Common.Labels.Save' | translate }}</button>
        <p class="p3">{{ 'Common.Labels.changes_made_here' | translate }}</p>
      </form>
    </ng-template>
  `,
  styleUrl: './custom-contact-info-modal.component.scss',
  imports: [ContactFieldsComponent, GenericModalComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomContactInfoModalComponent implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly formData = input.required<Contact>();
  /**
   * An input that holds a function: `close()` reads it, and the second pair of parentheses calls
   * it.
   */
  readonly close = input.required<(edited?: Contact) => void>();

  protected readonly contactForm = contactForm();

  ngOnInit(): void {
    // Inputs have no value yet in the constructor. `setValue()` throws unless the contact has
    // exactly the form's fields.
    this.contactForm.setValue(this.formData());
  }

  protected onSave(event: Event): void {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault();
    // `getRawValue()` also includes disabled fields, which `value` would leave out.
    if (this.contactForm.valid) this.close()(this.contactForm.getRawValue());
    else scrollToFirstInvalidControl(this.contactForm, this.element);
  }
}
