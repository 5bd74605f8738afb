import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { isNameTaken } from '../../core/group-order/group-order';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { FieldComponent } from '../../shared/forms/field.component';
import { NameFieldDirective, plainLetters } from '../../shared/forms/name-field.directive';
import { ProfanityFilter } from '../../shared/forms/profanity-filter';
import { showErrors } from '../../shared/forms/show-errors';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';

/** Asks for the name under which the guest's food stands in a group order. */
@Component({
  selector: 'app-group-order-name-sheet',
  templateUrl: './group-order-name-sheet.component.html',
  styleUrl: './group-order-window.scss',
  imports: [
    FieldComponent,
    GenericModalComponent,
    NameFieldDirective,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupOrderNameSheetComponent {
  private readonly basketActions = inject(BasketActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly toasts = inject(ToastService);
  private readonly store = inject(StoreHandle);
  /** The name that somebody else has. Who has had one before is asked for that reason. */
  private taken = this.store.getValue().localAppState.groupOrderParticipantName;

  readonly close = input.required<(name?: string) => void>();

  protected readonly nameForm = new FormGroup({
    name: new FormControl(
      this.taken ?? this.store.getValue().appState.authentication?.firstname ?? '',
      {
        nonNullable: true,
        validators: [
          Validators.required,
          Validators.maxLength(32),
          plainLetters,
          inject(ProfanityFilter).profanityValidator(),
          ({ value }) => (value.trim() === this.taken ? { nameAlreadyUsed: true } : null),
        ],
      },
    ),
  });
  protected readonly profane = translate('Error.profane', {
    prefix: translate('Error.profane_prefix'),
  });
  protected readonly busy = signal(false);

  constructor() {
    if (this.taken) showErrors(this.nameForm);
  }

  protected async submitName(): Promise<void> {
    const { name: field } = this.nameForm.controls;
    if (field.invalid || this.busy()) return;
    this.busy.set(true);
    const update = await this.basketActions.getBasket(true);
    this.busy.set(false);
    if (!update) {
      this.toasts.presentFailure(translate('Error.not_connected'));
      return;
    }
    // The host has placed the order, which the guest is reading already.
    if (!update.payload) return this.close()();
    const name = field.value.trim();
    if (isNameTaken(name, this.store.getValue())) {
      this.taken = name;
      field.updateValueAndValidity();
      showErrors(field);
      return;
    }
    this.localAppStateActions.setGroupOrderParticipantName(name);
    this.close()(name);
  }
}
