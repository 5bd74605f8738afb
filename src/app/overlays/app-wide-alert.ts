import { inject, Injectable } from '@angular/core';
import { concatMap, filter } from 'rxjs';
import type { AlertContent } from '../../core/content/alert-content';
import { closeAlertModal, discardAlert } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { OverlayService } from './overlay.service';

/** Shows the alerts that flows ask for through the state, one after the other. */
@Injectable({ providedIn: 'root' })
export class AppWideAlert {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);

  /** Each alert that is asked for, also while another one is open. */
  readonly shown = this.store
    .select(({ appState }) => (appState.openAlert ? appState.alertContent : undefined))
    .pipe(
      filter((content) => content !== undefined),
      concatMap((content) => this.show(content)),
    );

  private async show(content: AlertContent): Promise<void> {
    const { name, callback, hasCloseButton } = content;
    if (name && this.store.getValue().appState.shownModals?.includes(name)) {
      this.close();
      return;
    }
    const description = content.description?.map((line) => translate(line)).join('<br>') ?? '';
    const confirmed = await this.overlays.ask({
      title: content.title ?? '',
      description,
      okButtonText: content.button ?? undefined,
      cancelButtonText: (hasCloseButton && content.closeButton) || '',
      iconType: content.assetSrcPath ?? undefined,
      showXCloseBtn: hasCloseButton,
      dismissible: content.canDismiss,
    });
    this.close();
    callback?.(confirmed);
  }

  private close(): void {
    this.store.dispatch(discardAlert());
    this.store.dispatch(closeAlertModal());
  }
}
