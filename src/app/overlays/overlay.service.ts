import { inject, Injectable, InputSignalWithTransform, Type } from '@angular/core';
import { NavigationSkipped, Router } from '@angular/router';
import { readFailure } from '../../api/failure';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { escapeHtml } from '../texts/escape-html';
import type { GenericPopupComponent } from './generic-popup.component';

const logger = new LoggerService('OverlayService');

/** An open window over the page. Whoever opened it closes it, through this handle only. */
export interface Overlay<Result = void> {
  /** Settles when the window is gone; without a result when it was left by a step back or a tap beside it. */
  readonly closed: Promise<Result | undefined>;
  close(result?: Result): Promise<void>;
}

/** The values that a component's inputs take. */
export type InputsOf<Component> = {
  [Name in keyof Component]?: Component[Name] extends InputSignalWithTransform<
    infer _Read,
    infer Value
  >
    ? Value
    : Component[Name];
};

/** A window that answers: it takes a function `close` and calls it with what the guest has chosen. */
export interface AnsweringWindow {
  readonly close: () => (answer?: never) => void;
}

export type AnswerOf<Window> = Window extends {
  readonly close: () => (answer?: infer Answer) => void;
}
  ? Answer
  : never;

export interface ModalOpening<Component> {
  inputs?: InputsOf<Component>;
  cssClass?: string | string[];
  /** False: neither a tap beside the window nor a step back closes it. */
  dismissible?: boolean;
  /** False: a tap beside the window does not close it, a step back does. */
  backdropDismiss?: boolean;
}

export interface Question {
  title: string;
  description?: string;
  okButtonText?: string;
  /** Absent or empty: there is nothing to decide, only to read. */
  cancelButtonText?: string;
  iconType?: string;
  showXCloseBtn?: boolean;
  dismissible?: boolean;
}

/** Opens the app's windows, and closes the top one when the guest steps back in the browser. */
@Injectable({ providedIn: 'root' })
export class OverlayService {
  private readonly presenter = lazy(() =>
    import('./modal-presenter').then(({ ModalPresenter }) => ModalPresenter),
  );
  private readonly router = inject(Router);
  private readonly open: { dismissible: boolean; close: () => Promise<void> }[] = [];

  constructor() {
    // The first touch may open a window, so its code is on its way before the finger is up.
    addEventListener('pointerdown', () => void this.presenter(), { once: true });
    // The framework's own Escape leaves windows open that a tap beside them does not close.
    addEventListener('keydown', ({ key }) => key === 'Escape' && this.stepBack());
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationSkipped) this.stepBackOnFirstPage();
    });
  }

  /** Opens a window and gives its answer; none when it was left by a step back or a tap beside it. */
  show<Window extends AnsweringWindow>(
    window: Type<Window> | Promise<Type<Window>>,
    inputs?: Omit<InputsOf<Window>, 'close'>,
    opening: Omit<ModalOpening<Window>, 'inputs'> = {},
  ): Promise<AnswerOf<Window> | undefined> {
    const close = (answer?: AnswerOf<Window>) => modal.close(answer);
    const modal = this.openModal<Window, AnswerOf<Window>>(window, {
      ...opening,
      inputs: { ...inputs, close } as InputsOf<Window>,
    });
    return modal.closed;
  }

  openModal<Component, Result = void>(
    component: Type<Component> | Promise<Type<Component>>,
    {
      inputs,
      cssClass,
      dismissible = true,
      backdropDismiss = dismissible,
    }: ModalOpening<Component> = {},
  ): Overlay<Result> {
    this.holdFirstPage();
    const presented = Promise.all([this.presenter(), component]).then(([presenter, component]) =>
      presenter.present({
        component,
        componentProps: inputs,
        cssClass,
        backdropDismiss,
        canDismiss: (_data, role) => Promise.resolve(dismissible || role === 'close'),
      }),
    );
    const close = async (result?: Result) => {
      await (await presented)?.dismiss(result, 'close');
    };
    const entry = { dismissible, close };
    this.open.push(entry);
    const closed = presented
      .then((modal) => modal?.onWillDismiss<Result>())
      .then((dismissal) => dismissal?.data)
      .finally(() => this.open.splice(this.open.indexOf(entry), 1));
    return { closed, close };
  }

  /** Shows a small window and answers whether the guest chose its main button. */
  async ask({ dismissible = true, cancelButtonText = '', ...texts }: Question): Promise<boolean> {
    const component = this.presenter().then((presenter) => presenter.popup);
    const popup = this.openModal<GenericPopupComponent, boolean>(component, {
      dismissible,
      backdropDismiss: false,
      cssClass: 'generic-popup',
      inputs: {
        ...texts,
        cancelButtonText,
        onOk: () => void popup.close(true),
        onCancel: () => void popup.close(false),
        onClose: () => void popup.close(false),
      },
    });
    return (await popup.closed) ?? false;
  }

  /** Tells the guest why something did not work. Texts for developers go to the log only. */
  async alertFailure(failure: unknown, title = 'Error.something_wrong'): Promise<void> {
    logger.error(title, failure);
    const { message } = readFailure(failure instanceof Error ? undefined : failure);
    await this.ask({ title, description: escapeHtml(message) });
  }

  /** Answers whether a window was open, which then took the step back for itself. */
  stepBack(): boolean {
    const top = this.open.at(-1);
    if (top?.dismissible) void top.close();
    return top !== undefined;
  }

  /** Before the first page of a visit lies another site: a step back from a window must not lead there. */
  private holdFirstPage(): void {
    if (isFirstPage()) history.pushState({ ...history.state, ɵrouterPageId: 1 }, '');
  }

  private stepBackOnFirstPage(): void {
    if (this.router.currentNavigation()?.trigger !== 'popstate' || !isFirstPage()) return;
    if (!this.stepBack()) history.back();
    else if (this.open.length > 1) this.holdFirstPage();
  }
}

/** By the position that the router notes with each entry of the history. */
function isFirstPage(): boolean {
  return (history.state as { ɵrouterPageId?: number } | null)?.ɵrouterPageId === 0;
}
