/*
 * Replaces Ionic's `Platform` with one that a test controls, next to the app's store. A test emits
 * on `pause` and `resume` to send the app away and back, reads the result from `state` and replies
 * to alerts with `answer`. Create it before injecting anything from `TestBed`, because the
 * constructor still configures the test module.
 */
import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { Subject } from 'rxjs';
import { libraryEnvironment } from '../../../core/config/environment';
import type { AlertContent } from '../../../core/content/alert-content';
import { provideAppStore } from '../../../core/state/provide-app-store';
import { StoreHandle } from '../../../core/state/root-state';

/** Simulates a phone and its owner. */
export class FakePhone {
  readonly pause = new Subject<void>();
  readonly resume = new Subject<void>();

  constructor(system: 'ios' | 'android' = 'ios') {
    Object.assign(libraryEnvironment, { isMobileApp: true });
    // Field initializers run before this line, so the spread copies references to both subjects,
    // and the app listens to the same ones the test emits on.
    const platform = { ...this, is: (name: string) => name === system || name === 'hybrid' };
    TestBed.configureTestingModule({
      providers: [provideAppStore(), { provide: Platform, useValue: platform }],
    });
  }

  get state() {
    return TestBed.inject(StoreHandle).getValue().appState;
  }

  /** Waits for the app's next question and answers it. Pass the previous question as `earlier`. */
  async answer(confirmed: boolean, earlier?: AlertContent): Promise<AlertContent> {
    const alert = await vi.waitFor(() => {
      const { alertContent } = this.state;
      // Throwing makes `vi.waitFor` try again. The comparison with `earlier` is by identity, so a
      // new alert with the same text still counts as new.
      if (!alertContent || alertContent === earlier) throw new Error('No new alert is open.');
      return alertContent;
    });
    alert.callback?.(confirmed);
    return alert;
  }
}
