import { Component, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ENVIRONMENT } from '../../core/config/environment';
import { FieldComponent } from '../../shared/forms/field.component';
import { showErrors } from '../../shared/forms/show-errors';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';

/** Asks for the name of a favorite order. */
@Component({
  selector: 'app-favorite-name',
  templateUrl: './favorite-name.component.html',
  styleUrl: './favorite-name.component.scss',
  imports: [FieldComponent, GenericModalComponent, ReactiveFormsModule],
})
export class FavoriteNameComponent {
  protected readonly environment = inject(ENVIRONMENT);

  readonly close = input.required<(name?: string) => void>();

  protected readonly name = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.pattern(/\S/)],
  });
  protected readonly form = new FormGroup({ name: this.name });

  protected submit(): void {
    showErrors(this.name);
    if (this.name.valid) this.close()(this.name.value.trim());
  }
}
