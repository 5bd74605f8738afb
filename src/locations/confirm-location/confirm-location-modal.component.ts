import { Component, input, signal } from '@angular/core';
import { readFailure } from '../../api/failure';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { WaitTimeComponent } from '../wait-time/wait-time.component';

/** "cancel" stands for the optional third button. Its meaning depends on the caller. */
export type ConfirmationChoice = 'ok' | 'change' | 'cancel';

/** Asks the guest to confirm a restaurant, usually their favorite. */
@Component({
  selector: 'app-confirm-location-modal',
  templateUrl: './confirm-location-modal.component.html',
  styleUrl: './confirm-location-modal.component.scss',
  imports: [GenericModalComponent, SvgIconComponent, TranslatePipe, WaitTimeComponent],
})
export class ConfirmLocationModalComponent {
  readonly selectedLocation = input.required<Restaurant>();
  readonly title = input('Location.confirm');
  readonly okButtonText = input('');
  readonly cancelButtonText = input<string>();
  readonly waitTimeEstimate = input<string>();
  readonly maxWait = input<number>();
  readonly isLocationClosed = input(false);
  /** Selects the restaurant. If this fails, the modal stays open and shows the error. */
  readonly select = input.required<() => Promise<void>>();
  readonly close = input.required<(choice?: ConfirmationChoice) => void>();

  protected readonly failure = signal('');

  protected async confirm(): Promise<void> {
    this.failure.set('');
    try {
      await this.select()();
      this.close()('ok');
    } catch (failure) {
      this.failure.set(readFailure(failure).message);
    }
  }
}
