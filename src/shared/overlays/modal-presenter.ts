import { createEnvironmentInjector, EnvironmentInjector, inject, Injectable } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController } from '@ionic/angular/modal-controller';
import { GenericPopupComponent } from './generic-popup.component';

/** Puts a modal on the screen. The code of the framework's modals comes with the first of them. */
@Injectable({ providedIn: 'root' })
export class ModalPresenter {
  private readonly modalController = createEnvironmentInjector(
    [ModalController],
    inject(EnvironmentInjector),
  ).get(ModalController);

  /** The window of most questions; it must open without a network, too. */
  readonly popup = GenericPopupComponent;

  private readonly onTheirWay = new Set<unknown>();

  /** Answers nothing to a second tap, when such a window is on its way already. */
  async present(options: ModalOptions): Promise<HTMLIonModalElement | undefined> {
    const { component } = options;
    if (this.onTheirWay.has(component)) return undefined;
    // Each question wants an answer.
    if (component !== this.popup) this.onTheirWay.add(component);
    try {
      const modal = await this.modalController.create(options);
      modal.addEventListener('ionModalWillPresent', () => nameByHeading(modal), { once: true });
      modal.addEventListener('ionModalDidDismiss', () => uncoverPage(modal), { once: true });
      await modal.present();
      return modal;
    } finally {
      this.onTheirWay.delete(component);
    }
  }
}

/** The framework's dialog has no name: readers of the screen hear its heading. */
function nameByHeading(modal: HTMLIonModalElement): void {
  const heading = modal.querySelector('h1, h2')?.textContent.trim();
  const dialog = modal.shadowRoot?.querySelector('[role=dialog]');
  if (heading) dialog?.setAttribute('aria-label', heading);
}

/** Of two that close at once, the framework leaves the page hidden from screen readers. */
function uncoverPage(gone: HTMLIonModalElement): void {
  const { body } = gone.ownerDocument;
  const others = [...body.querySelectorAll('ion-modal:not(.overlay-hidden)')];
  if (others.some((modal) => modal !== gone)) return;
  body.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
  body.classList.remove('backdrop-no-scroll');
}
