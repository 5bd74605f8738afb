/*
 * Turns alert requests in the state into windows and hands the answer to the callback that came
 * with the request. A selector emits the content while an alert is open; each one is shown,
 * cleared from the state and only then answered. Simple alerts go to the confirm popup, richer
 * ones to the alert modal.
 */
import { inject, Injectable } from '@angular/core';
import { concatMap, filter } from 'rxjs';
import type { AlertContent } from '../../core/content/alert-content';
import { closeAlertModal, discardAlert } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { AlertModalService } from './alert/alert-modal.service';

/** Shows the alerts that store actions request through the state, one after another. */
@Injectable({ providedIn: 'root' })
export class AppWideAlert {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly alertModalService = inject(AlertModalService);

  /** Shows each requested alert for as long as this is subscribed to. */
  readonly watch = this.store
    .select(({ appState }) => (appState.openAlert ? appState.alertContent : undefined))
    .pipe(
      filter((content) => content !== undefined),
      concatMap((content) => this.show(content)),
    );

  private async show(content: AlertContent): Promise<void> {
    const { name, callback } = content;
    // Looked up when the alert's turn comes, not when it was requested, so one that waited in the
    // queue is also dropped if its name has been noted by then. Its callback is not called.
    if (name && this.store.getValue().appState.shownModals?.includes(name)) {
      this.close();
      return;
    }
    const confirmed = await (isQuestion(content)
      ? this.confirm(content)
      : this.alertModalService.constructIonModal(content));
    // The state is cleared before the callback runs, so an alert that the callback requests is not
    // wiped out by this closing.
    this.close();
    callback?.(confirmed);
  }

  private confirm({ hasCloseButton, ...content }: AlertContent): Promise<boolean> {
    // Lines are translated one by one and then joined: two lines A and B give "A<br>B", no
    // description gives an empty text.
    const description = content.description?.map((line) => translate(line)).join('<br>') ?? '';
    return this.overlays.confirm({
      title: content.title ?? '',
      description,
      okButtonText: content.button ?? undefined,
      cancelButtonText: (hasCloseButton && content.closeButton) || '',
      iconType: content.assetSrcPath ?? undefined,
      showXCloseBtn: hasCloseButton,
      dismissible: content.canDismiss,
    });
  }

  private close(): void {
    this.store.dispatch(discardAlert());
    this.store.dispatch(closeAlertModal());
  }
}

/** Returns whether the small popup can show all of the alert. */
function isQuestion({ name, subTitle, leadText, hasFormField }: AlertContent): boolean {
  // A single one of these fields is enough to need the modal.
  return !subTitle && !leadText && !hasFormField && name !== 'pi-day';
}
