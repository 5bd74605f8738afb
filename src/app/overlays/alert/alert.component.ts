/*
 * Renders the alert held in the app state and reports the guest's consent through the function
 * passed in as close. Apart from that function nothing is handed in: the content is read from the
 * store, and an entered name goes back there, not into the answer.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { setFavoriteName } from '../../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../../core/state/root-state';
import { FieldComponent } from '../../../shared/forms/field.component';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { CmsHtmlDirective } from '../../../shared/texts/cms-html.directive';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';

/** An alert with extra lines, with a name field or in the shape of a badge. */
@Component({
  selector: 'app-alert',
  templateUrl: './alert.component.html',
  styleUrl: './alert.component.scss',
  imports: [CmsHtmlDirective, FieldComponent, ReactiveFormsModule, SvgIconComponent, TranslatePipe],
})
export class AlertComponent {
  private readonly store = inject(StoreHandle);

  readonly close = input.required<(confirmed?: boolean) => void>();

  protected readonly content = this.store.appState.alertContent;
  /**
   * An alert without a description gives an empty list, so the template can count lines without a
   * null check.
   */
  protected readonly lines = computed(() => this.content()?.description ?? []);
  protected readonly name = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.maxLength(24)],
  });

  protected agreeWithRules(): void {
    if (this.content()?.hasFormField) {
      this.store.dispatch(setFavoriteName(this.name.value));
    }
    // Runs after the dispatch, so whoever waits for the answer already finds the name in the
    // state. The first call reads the input, the second answers.
    this.close()(true);
  }
}
