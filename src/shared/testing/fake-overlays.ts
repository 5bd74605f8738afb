import { TestBed } from '@angular/core/testing';
import { readFailure } from '../../api/failure';
import { OverlayService, type Question, type ShowOptions } from '../overlays/overlay.service';

/**
 * Opens no modals, but records them. The guest agrees to every question and closes every other
 * modal without a choice. A test changes that, for example with `confirm.mockResolvedValue(false)`.
 */
export class FakeOverlays implements Omit<OverlayMethods, 'show'> {
  readonly confirm = vi.fn(async (_question: Question) => true);
  readonly show = vi.fn(
    async (_modal: unknown, _inputs?: object, _opening?: ShowOptions): Promise<unknown> =>
      undefined,
  );
  readonly alertFailure = vi.fn(async (_failure: unknown, _title?: string) => {});
  readonly closeAll = vi.fn(async () => {});
  readonly closeOnStepBack = vi.fn(() => () => {});
  readonly isOpen = vi.fn(() => false);
  readonly stepBack = vi.fn(() => false);

  get questions(): Question[] {
    return this.confirm.mock.calls.map(([question]) => question);
  }

  get failures(): unknown[] {
    return this.alertFailure.mock.calls.map(([failure]) => failure);
  }

  /** The error messages that a guest would see. */
  get failureTexts(): string[] {
    return this.failures.map((failure) => readFailure(failure).message);
  }
}

type OverlayMethods = Pick<OverlayService, keyof OverlayService>;

/** Replaces the modals of the app with fakes for one test. */
export function setUpOverlays(): FakeOverlays {
  const overlays = new FakeOverlays();
  TestBed.configureTestingModule({ providers: [{ provide: OverlayService, useValue: overlays }] });
  return overlays;
}
