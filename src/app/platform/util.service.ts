import { DOCUMENT, inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { debounceTime, fromEvent, map } from 'rxjs';
import { NativeDevice } from '../../api/headers/native-device';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';
import { prefersReducedMotion } from '../animation/reduced-motion';
import { UtilitiesService } from './utilities.service';

/** A promise that whoever holds it settles. */
export type FakePromise = Promise<void> & {
  resolve: () => void;
  reject: (reason?: unknown) => void;
};

/** What pages need of the window and of the platform that they run on. */
@Injectable({ providedIn: 'root' })
export class UtilService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly device = inject(NativeDevice);
  private readonly utilities = inject(UtilitiesService);

  /** Whether pages have their narrow layout; follows the window. */
  readonly deviceIsMobile = toSignal(
    fromEvent(inject(DOCUMENT).defaultView!, 'resize').pipe(
      debounceTime(250),
      map(() => this.isMobile()),
    ),
    { initialValue: this.isMobile() },
  );

  /** Pages whose map cannot be switched off have no other layout. */
  isMobile(): boolean {
    return !this.environment.canDisableMap || !this.utilities.isDesktopWidth();
  }

  /** "web app", "kiosk app", "ios app" or "android app". */
  getPlatform(): string {
    return `${this.device.platformName} app`;
  }

  fakePromise(): FakePromise {
    let settle!: Pick<FakePromise, 'resolve' | 'reject'>;
    const promise = new Promise<void>((resolve, reject) => (settle = { resolve, reject }));
    return Object.assign(promise, settle);
  }

  /** Brings an element of a page to its top, once the page has had the time to draw it. */
  scrollElementIntoView(
    content: HTMLIonContentElement,
    elementId: string,
    withoutMargin = false,
  ): void {
    setTimeout(async () => {
      // Pages below in the stack may hold an element of the same id.
      const element = content.querySelector(`[id="${elementId}"]`);
      if (!element) return;
      const scroller = await content.getScrollElement();
      const distance = element.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
      const margin = withoutMargin ? 0 : 5;
      const duration = prefersReducedMotion() ? 0 : 1000;
      await content.scrollToPoint(0, scroller.scrollTop + distance - margin, duration);
    }, 300);
  }

  /** What a refused password needs, as a sentence. */
  getPasswordInvalidReason(form: AbstractControl, isNewPassword = false): string | null {
    const { errors, value } = form.get(isNewPassword ? 'newpassword' : 'password') ?? {};
    if (!errors) return null;

    const hasWrongLength = errors['minlength'] || errors['required'] || errors['maxlength'];
    const start = hasWrongLength
      ? ` ${translate('Common.Labels.Include')}`
      : translate('Error.password.password_must_include');
    if (!this.environment.showMissingPasswordRequirement) {
      return `${start}  ${translate('Error.password.password_requirements')}.`;
    }
    const missing = [
      !/[A-Z]/.test(value) && '1 uppercase letter',
      !/\d/.test(value) && '1 number',
    ].filter(Boolean);
    return missing.length ? `${start} ${missing.join(', ')}.` : null;
  }

  /** Tells our server, through Apple, where the sign-in came from. */
  cuvelAppleState(): string {
    const { siwaRedirectURI } = this.environment;
    return JSON.stringify({ platform: this.device.platformName, redirect_uri: siwaRedirectURI });
  }
}
