/*
 * Builds a form from the basket's curbside fields and saves the values one by one. Fields,
 * controls and requests share the same list, tied together by each field's id. The modal closes
 * with `true` after the last field is saved; a failure is shown in an alert and leaves the form as
 * it was.
 */
import { Component, ElementRef, inject, input, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { BasketSettingsActions } from '../../api/store-actions/basket-settings-actions';
import { curbsideFieldsOf, isFieldRequired } from '../../core/basket/curbside-fields';
import { StoreHandle } from '../../core/state/root-state';
import { FieldComponent } from '../../shared/forms/field.component';
import { scrollToFirstInvalidControl } from '../../shared/forms/first-invalid-control';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Asks for the vehicle details that the restaurant requires. */
@Component({
  selector: 'app-custom-curbside-info',
  templateUrl: './custom-curbside-info.component.html',
  styleUrl: './custom-curbside-info.component.scss',
  imports: [FieldComponent, GenericModalComponent, ReactiveFormsModule, TranslatePipe],
})
export class CustomCurbsideInfoComponent {
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly overlays = inject(OverlayService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly close = input.required<(saved?: true) => void>();

  /**
   * Read once, on creation: the form doesn't follow later changes to the basket.
   */
  private readonly basket = inject(StoreHandle).getValue().appState.basket;
  protected readonly fields = curbsideFieldsOf(this.basket);
  /**
   * Controls are named after the field's id, so id 7 becomes "7Curb". `submit` has to build the
   * same key to find the value.
   */
  protected readonly curbsideForm = new FormGroup(
    Object.fromEntries(
      this.fields.map((field) => [
        `${field.id}Curb`,
        new FormControl(field.value, isFieldRequired(field) ? Validators.required : null),
      ]),
    ),
  );
  protected readonly isNeeded = isFieldRequired;
  protected readonly busy = signal(false);

  /** If saving fails, the modal stays open with the input. */
  protected async submit(): Promise<void> {
    if (this.curbsideForm.invalid) {
      scrollToFirstInvalidControl(this.curbsideForm, this.element);
      return;
    }
    // A second tap during a save is ignored, so the fields aren't sent twice at the same time.
    if (!this.basket || this.busy()) return;
    this.busy.set(true);
    try {
      // Each request waits for the one before. If the second of three fails, the first is saved
      // already and the third isn't sent; a retry sends all three again.
      for (const field of this.fields) {
        // Undefined becomes null, but an empty string is sent as it is.
        const value = this.curbsideForm.value[`${field.id}Curb`] ?? null;
        await this.basketSettings.setCustomField({ ...field, value });
      }
      this.close()(true);
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    } finally {
      this.busy.set(false);
    }
  }
}
