import { parse, stringify } from 'flatted';
import type { Basket } from '../../basket/basket';
import { readStored, writeStored } from '../../browser-storage';
import { libraryEnvironment } from '../../config/environment';
import { cipher, loadCipher } from '../../encryption/cipher';
import { LoggerService } from '../../logger/logger.service';
import type { RootState } from '../root-state';
import { reviveStoreModels } from './revive-store-models';
import { SavedField, savedFields, valueOf } from './saved-fields';

const storageKey = 'reduxStore';
const passPhrase = libraryEnvironment.apiClientId;
const logger = new LoggerService('SavedState');

type SavedTexts = Partial<Record<string, string>>;

/** For the start of the app, before there is a store. */
export async function prepareSavedState(): Promise<void> {
  const loaded = loadCipher();
  if (readStored('localStorage', storageKey)) await loaded;
  // Without it, the first change that is worth keeping asks again.
  else loaded.catch(() => undefined);
}

/**
 * The part of the state that this device keeps. Each field is serialised and encrypted by itself
 * when it changes, so that saving another basket costs a basket and not the whole state.
 */
export class SavedState {
  private saved?: RootState;
  private unsaved?: RootState;

  constructor() {
    // A page that is left or hidden may never run again.
    addEventListener('pagehide', () => this.saveNow());
    document.addEventListener('visibilitychange', () => this.saveNow());
    // Who signs in or out in one tab does so in all, and leaves nothing of theirs in the others.
    addEventListener('storage', ({ key, oldValue }) => {
      if (key !== storageKey) return;
      if (hasUser(oldValue) !== hasUser(localStorage.getItem(storageKey))) location.reload();
    });
  }

  /** The first state of the store, with what an earlier run has saved laid over it. */
  restore(state: RootState): RootState {
    try {
      const saved = localStorage.getItem(storageKey);
      if (saved) return this.merge(state, JSON.parse(saved));
    } catch (error) {
      logger.error('error parsing state ', error);
      writeStored('localStorage', storageKey, '{}');
    }
    this.saved = state;
    return state;
  }

  /** Saves the last state of a burst of actions, once the screen has followed them. */
  saveSoon(state: RootState): void {
    // Safari has no idle callbacks.
    const whenIdle = globalThis.requestIdleCallback ?? setTimeout;
    if (!this.unsaved) whenIdle(() => this.saveNow());
    this.unsaved = state;
  }

  private merge(state: RootState, texts: SavedTexts): RootState {
    const merged = {
      ...state,
      appState: { ...state.appState },
      localAppState: { ...state.localAppState },
    };
    for (const { slice, name } of savedFields) {
      const text = texts[name];
      if (text)
        Object.assign(merged[slice], { [name]: parse(cipher()!.decrypt(text, passPhrase)) });
    }
    reviveStoreModels(merged);
    this.saved = merged;
    return merged;
  }

  private saveNow(): void {
    const state = this.unsaved;
    if (!state) return;
    const encryption = cipher();
    if (!encryption) {
      loadCipher().then(
        () => this.saveNow(),
        (failure) => {
          // The next change tries again.
          this.unsaved = undefined;
          logger.warn('cannot save the state ', failure);
        },
      );
      return;
    }
    this.unsaved = undefined;
    this.save(state, encryption);
  }

  /** What has not changed in this tab stays as it is: another one may have written it since. */
  private save(state: RootState, { encrypt }: NonNullable<ReturnType<typeof cipher>>): void {
    const { saved } = this;
    try {
      const texts = textsIn(localStorage.getItem(storageKey));
      for (const field of savedFields) {
        const value = valueOf(state, field);
        if (saved && value === valueOf(saved, field)) continue;
        texts[field.name] =
          value === undefined ? undefined : encrypt(serialise(value, field), passPhrase);
      }
      localStorage.setItem(storageKey, JSON.stringify(texts));
      this.saved = state;
    } catch (error) {
      // The storage can be full or forbidden: the app runs on, and forgets when it ends.
      logger.warn('cannot save the state ', error);
    }
  }
}

/** Whether another tab has written another state of the bag. */
export function changesBasket({ key, oldValue, newValue }: StorageEvent): boolean {
  return key === storageKey && textsIn(oldValue)['basket'] !== textsIn(newValue)['basket'];
}

/** Which basket the device keeps, whatever this tab has. */
export function savedBasketId(): string | undefined {
  const text = textsIn(readStored('localStorage', storageKey))['basket'];
  const encryption = cipher();
  return text && encryption && (parse(encryption.decrypt(text, passPhrase)) as Basket).id;
}

function textsIn(saved: string | null): SavedTexts {
  return JSON.parse(saved ?? '{}');
}

function hasUser(texts: string | null): boolean {
  return 'authentication' in textsIn(texts);
}

function serialise(value: unknown, { leftOut }: SavedField): string {
  return stringify(value, (key, part) => (leftOut.includes(key) ? undefined : part));
}
