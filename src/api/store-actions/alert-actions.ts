import { inject, Injectable } from '@angular/core';
import { AlertContent } from '../../core/content/alert-content';
import { openAlertModal } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { readFailure } from '../failure';

type AlertRequest = Partial<Omit<AlertContent, 'description' | 'initialize'>> & {
  /** A text, a failure, or several of them: each becomes a line. */
  description?: unknown;
};

/** Opens the one alert that every part of the app shares; the shell shows it. */
@Injectable({ providedIn: 'root' })
export class AlertActions {
  private readonly store = inject(StoreHandle);

  openAlertModalWith({ title, description, button = 'OK', ...rest }: AlertRequest): void {
    const content = new AlertContent({
      ...rest,
      title: title || 'Alert',
      description: getFormattedDescription(description),
      button,
    });
    this.store.dispatch(openAlertModal(content));
  }

  /** Shows the errors that the flows have recorded, if there are any. */
  openModalWithErrors(title: string, subTitle?: string, button?: string): void {
    const { errors } = this.store.getValue().appState;
    const none = Array.isArray(errors) ? !errors.length : !errors;
    if (!none) this.openAlertModalWith({ title, description: errors, button, subTitle });
  }
}

function getFormattedDescription(description: unknown): string[] {
  return [description].flat().map(lineOf);
}

function lineOf(item: unknown): string {
  if (typeof item !== 'object' || !item) return String(item ?? '');
  return readFailure(item, JSON.stringify(item, null, 2)).message;
}
