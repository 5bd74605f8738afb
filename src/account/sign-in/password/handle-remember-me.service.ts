import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../../core/config/environment';
import { cipher } from '../../../core/encryption/cipher';
import { setRiddleInTheDark } from '../../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../../core/state/root-state';
import { dayjs } from '../../../core/time/dayjs';

/** Remembers the e-mail address if the guest wants that, until the end of the month at most. */
@Injectable({ providedIn: 'root' })
export class HandleRememberMeService {
  private readonly store = inject(StoreHandle);
  private readonly clientId = inject(ENVIRONMENT).apiClientId;

  getRememberMeEmailDecrypted(): string | undefined {
    const { riddleInTheDark } = this.store.getValue().appState;
    if (!riddleInTheDark) return undefined;
    try {
      return cipher()?.decrypt(riddleInTheDark, this.passPhrase());
    } catch {
      this.store.dispatch(setRiddleInTheDark());
      return undefined;
    }
  }

  rememberAndEncryptEmail({ email, rememberMe }: { email: string; rememberMe: boolean }): void {
    if (!rememberMe) return;
    this.store.dispatch(setRiddleInTheDark(cipher()?.encrypt(email, this.passPhrase())));
  }

  private passPhrase(): string {
    return this.clientId + dayjs().format('MM/YY');
  }
}
