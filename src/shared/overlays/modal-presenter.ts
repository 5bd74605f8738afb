import { createEnvironmentInjector, EnvironmentInjector, inject, Injectable } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController } from '@ionic/angular/modal-controller';
import { GenericPopupComponent } from './generic-popup.component';

/** Opens modals. Ionic's code for them loads together with this service. */
@Injectable({ providedIn: 'root' })
export class ModalPresenter {
  private readonly modalController = createEnvironmentInjector(
    [ModalController],
    inject(EnvironmentInjector),
  ).get(ModalController);

  /** The modal of most questions. Part of this bundle, because it must also open offline. */
  readonly popup = GenericPopupComponent;

  private readonly opening = new Set<unknown>();

  /**
   * Opens a modal. Returns undefined if the same modal is already opening, for example after a
   * double tap.
   */
  async present(options: ModalOptions): Promise<HTMLIonModalElement | undefined> {
    const { component } = options;
    if (this.opening.has(component)) return undefined;
    // Several questions may open at once, because each needs an answer.
    if (component !== this.popup) this.opening.add(component);
    try {
      const modal = await this.modalController.create(options);
      modal.addEventListener('ionModalWillPresent', () => labelByHeading(modal), { once: true });
      modal.addEventListener('ionModalDidDismiss', () => showPageToScreenReaders(modal), {
        once: true,
      });
      await modal.present();
      return modal;
    } finally {
      this.opening.delete(component);
    }
  }
}

/** Labels the dialog with its heading for screen readers, because Ionic doesn't. */
function labelByHeading(modal: HTMLIonModalElement): void {
  const heading = modal.querySelector('h1, h2')?.textContent.trim();
  const dialog = modal.shadowRoot?.querySelector('[role=dialog]');
  if (heading) dialog?.setAttribute('aria-label', heading);
}

/** If two modals close at once, Ionic leaves the page hidden from screen readers. */
function showPageToScreenReaders(gone: HTMLIonModalElement): void {
  const { body } = gone.ownerDocument;
  const others = [...body.querySelectorAll('ion-modal:not(.overlay-hidden)')];
  if (others.some((modal) => modal !== gone)) return;
  body.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
  body.classList.remove('backdrop-no-scroll');
}
