import { inject, Injectable } from '@angular/core';
import { AlertContent } from '../../core/content/alert-content';
import { openAlertModal } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { readFailure } from '../failure';

type AlertRequest = Partial<Omit<AlertContent, 'description' | 'initialize'>> & {
  /** HTML, an error, or a list of them: each becomes a paragraph. */
  description?: unknown;
};

/** Opens the alert that all parts of the app share. The app's shell shows it. */
@Injectable({ providedIn: 'root' })
export class AlertActions {
  private readonly store = inject(StoreHandle);

  openAlertModalWith({
    title,
    description,
    button = translate('Alert_Action.ok'),
    ...rest
  }: AlertRequest): void {
    const content = new AlertContent({
      ...rest,
      title: title || translate('Common.Labels.Alert'),
      description: getFormattedDescription(description),
      button,
    });
    this.store.dispatch(openAlertModal(content));
  }

  /** Shows the recorded errors, if there are any. */
  openModalWithErrors(title: string, subTitle?: string, button?: string): void {
    const { errors } = this.store.getValue().appState;
    const none = Array.isArray(errors) ? !errors.length : !errors;
    if (none) return;
    const description = [errors].flat().map((error) => escapeHtml(textOf(error)));
    this.openAlertModalWith({ title, description, button, subTitle });
  }
}

function getFormattedDescription(description: unknown): string[] {
  return [description]
    .flat()
    .map((item) => (typeof item === 'object' ? escapeHtml(textOf(item)) : textOf(item)));
}

function textOf(item: unknown): string {
  if (typeof item !== 'object' || !item) return String(item ?? '');
  return readFailure(item, JSON.stringify(item, null, 2)).message;
}
