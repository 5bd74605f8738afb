/*
 * Suggests the account's first name in plain letters, and accepts a name once it is valid and
 * nobody in the group order uses it. Whether it is taken depends on the basket in the store, so
 * submitting loads the basket first and compares afterwards. An accepted name is stored and passed
 * to `close`; closing without a name tells the caller that there is none.
 */
import { Component, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { isNameTaken } from '../../core/group-order/group-order';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { FieldComponent } from '../../shared/forms/field.component';
import {
  NameFieldDirective,
  plainLetters,
  toPlainName,
} from '../../shared/forms/name-field.directive';
import { ProfanityFilter } from '../../shared/forms/profanity-filter';
import { showErrors } from '../../shared/forms/show-errors';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';

/** Asks for the name to show next to the guest's products in a group order. */
@Component({
  selector: 'app-group-order-name-sheet',
  templateUrl: './group-order-name-sheet.component.html',
  styleUrl: './group-order-modal.scss',
  imports: [
    FieldComponent,
    GenericModalComponent,
    NameFieldDirective,
    ReactiveFormsModule,
    TranslatePipe,
  ],
})
export class GroupOrderNameSheetComponent {
  private readonly basketActions = inject(BasketActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly toasts = inject(ToastService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly store = inject(StoreHandle);

  readonly close = input.required<(name?: string) => void>();

  /**
   * The suggestion is converted before it is validated: "Analía" becomes "Analia" and passes,
   * where the accent could have failed `plainLetters`. Without an account name the field starts
   * empty.
   */
  protected readonly nameForm = new FormGroup({
    name: new FormControl(
      toPlainName(this.store.getValue().appState.authentication?.firstname ?? ''),
      {
        nonNullable: true,
        validators: [
          Validators.required,
          Validators.maxLength(32),
          plainLetters,
          inject(ProfanityFilter).profanityValidator(),
        ],
      },
    ),
  });
  protected readonly profane = translate('Error.profane', {
    prefix: translate('Error.profane_prefix'),
  });

  /**
   * An empty field is invalid as well, but isn't marked, since the guest hasn't had a chance to
   * fill it in.
   */
  constructor() {
    const { name } = this.nameForm.controls;
    // A name from an account, such as "Dana!", can be invalid here.
    if (name.value && name.invalid) showErrors(name);
  }

  protected async submitName(): Promise<void> {
    const { name: field } = this.nameForm.controls;
    if (field.invalid) return;
    // Others may have joined or chosen names since the sheet opened, so the check below needs the
    // current basket.
    const update = await this.busyScreen.showDuring(() => this.basketActions.getBasket(true));
    // No update at all means that the basket couldn't be loaded: the sheet stays open with the
    // name, ready for another attempt. An update without a payload is a different case and closes
    // the sheet.
    if (!update) {
      this.toasts.presentFailure(translate('Error.not_connected'));
      return;
    }
    // An open alert already says that the host has placed the order.
    if (!update.payload) return this.close()();
    // Trimmed before the comparison, so " Sam " is checked and stored as "Sam".
    const name = field.value.trim();
    if (isNameTaken(name, this.store.getValue())) {
      // Set by hand, as no validator knows the other names. Angular drops this error when the
      // value changes and the validators run again; until then the check at the top blocks
      // submitting.
      field.setErrors({ nameAlreadyUsed: true });
      showErrors(field);
      return;
    }
    // Stored before closing, so the name is in the state when the caller goes on.
    this.localAppStateActions.setGroupOrderParticipantName(name);
    this.close()(name);
  }
}
