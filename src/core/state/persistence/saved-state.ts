import { parse, stringify } from 'flatted';
import type { Basket } from '../../basket/basket';
import { readStored, removeStored, stateKey, writeStored } from '../../browser-storage';
import { libraryEnvironment } from '../../config/environment';
import { cipher, loadCipher } from '../../encryption/cipher';
import { LoggerService } from '../../logger/logger.service';
import type { DataOf } from '../../record/base-model';
import { User } from '../../user/user';
import { clock } from '../../time/clock';
import type { WaitlistParty } from '../../waitlist/waitlist-party';
import type { RootState } from '../root-state';
import { isMember } from './belongings';
import { reviveStoreModels } from './revive-store-models';
import { expiresWithVisit, SavedField, savedFields, valueOf } from './saved-fields';
import { VISIT_TIMEOUT, visitStorage } from './visit';

const passPhrase = libraryEnvironment.apiClientId;
const logger = new LoggerService('SavedState');

/** In milliseconds. Until then, the page needs the CPU to load. */
const pageLoadTime = 3000;

const visitKey = 'visit';

const visitFields = savedFields.filter(expiresWithVisit);
/** Fields that all tabs of the browser share. */
const sharedFields = savedFields.filter((field) => !expiresWithVisit(field));

type SavedTexts = Partial<Record<string, string>>;

/** The whole stored text before and after one write. */
type StorageWrite = Pick<StorageEvent, 'oldValue' | 'newValue'>;

/** Loads the decryption code before the store starts, if anything was saved. */
export async function prepareSavedState(): Promise<void> {
  if (readStored('localStorage', stateKey) ?? readStored(visitStorage(), visitKey))
    await loadCipher();
}

/**
 * Saves a part of the state on this device. Each field is serialized and encrypted separately when
 * it changes, so saving a new basket doesn't rewrite everything.
 */
export class SavedState {
  private unsaved?: RootState;
  /** Only these fields are written, because another tab may have changed the others. */
  private readonly changed = new Set<SavedField>();
  /**
   * Fields that another tab wrote while this tab was in the background. This tab doesn't write them
   * until the guest returns.
   */
  private readonly changedElsewhere = new Set<SavedField>();
  /** Whether the guest has clicked or typed. Earlier changes come from loading the page. */
  private hasGuestInput = false;
  /** The user or the bag changed elsewhere and the app reloads, so it must not save its old data. */
  private isStale = false;
  private lastWrite?: StorageWrite;
  /** The whole stored text when the guest left the page, which the browser may restore later. */
  private savedOnLeaving: string | null = null;

  constructor() {
    // The browser may close a hidden page without another event.
    addEventListener('pagehide', () => {
      this.saveNow();
      this.savedOnLeaving = readStored('localStorage', stateKey);
    });
    addEventListener('pageshow', ({ persisted }) => persisted && this.resume());
    document.addEventListener('visibilitychange', () => this.saveNow());
    for (const touch of ['pointerdown', 'keydown', 'click']) {
      addEventListener(touch, () => this.noteGuestInput(), { capture: true, once: true });
    }
    addEventListener('storage', (event) => {
      if (event.key !== stateKey) return;
      // Comparing the users needs the decryption code.
      const handle = () => this.handleWrite(event);
      if (cipher()) handle();
      else void loadCipher().then(handle, handle);
    });
  }

  /** Handles a change that another tab saved. */
  private handleWrite(event: StorageEvent): void {
    this.restoreOverwritten(event);
    // If the user has changed, reload to drop the previous user's data.
    if (userIdIn(event.oldValue) !== userIdIn(localStorage.getItem(stateKey))) {
      this.isStale = true;
      location.reload();
    } else if (!document.hasFocus()) this.keepFieldsOf(event);
  }

  /**
   * Repairs a lost update: if two tabs save at the same moment, the last one overwrites the other.
   * The overwritten tab writes its fields again, except those that both changed. It writes nothing
   * if the user changed in the other tab.
   */
  private restoreOverwritten({ oldValue, newValue }: StorageWrite): void {
    const own = this.lastWrite;
    if (own?.newValue !== oldValue) return;
    const texts = textsIn(oldValue);
    const wasSeen = saveCountOf(textsIn(newValue)) > saveCountOf(texts);
    if (wasSeen || userIdIn(own.oldValue) !== userIdIn(newValue)) return;
    const theirs = fieldsChangedBy({ oldValue: own.oldValue, newValue });
    const lost = fieldsChangedBy(own).filter((field) => !theirs.includes(field));
    this.write(Object.fromEntries(lost.map(({ name }) => [name, texts[name]])));
  }

  private keepFieldsOf(event: StorageEvent): void {
    for (const field of fieldsChangedBy(event)) {
      this.changedElsewhere.add(field);
      this.changed.delete(field);
    }
  }

  /**
   * Sends the `storage` event that a page missed in the browser's back cache, because only Chromium
   * does so by itself. If the bag was replaced, `BagTabSync` reloads the app.
   */
  private resume(): void {
    const oldValue = this.savedOnLeaving;
    const newValue = readStored('localStorage', stateKey);
    this.isStale ||= basketIdIn(oldValue) !== basketIdIn(newValue);
    dispatchEvent(new StorageEvent('storage', { key: stateKey, oldValue, newValue }));
  }

  private noteGuestInput(): void {
    this.hasGuestInput = true;
    // Save earlier changes, too, because the guest may be leaving for another site.
    loadCipher()
      .then(() => afterPaint(() => this.saveNow()))
      .catch(() => undefined);
  }

  /** Returns the store's initial state with the saved fields merged in. */
  restore(state: RootState): RootState {
    try {
      const saved = merge(state, textsIn(readStored('localStorage', stateKey)), sharedFields);
      return merge(saved, readVisit(), visitFields);
    } catch (error) {
      logger.error('error parsing state ', error);
      writeStored('localStorage', stateKey, '{}');
      removeStored(visitStorage(), visitKey);
    }
    return state;
  }

  /**
   * Saves the state after the next paint, once for a burst of actions. Changes that the guest
   * didn't make wait until the page has loaded.
   */
  scheduleSave(state: RootState, changed: SavedField[]): void {
    const save = () => afterPaint(() => this.saveNow());
    if (this.hasGuestInput && !changed.every(({ canWait }) => canWait)) save();
    else if (!this.unsaved) setTimeout(save, pageLoadTime);
    this.unsaved = state;
    if (document.hasFocus()) this.changedElsewhere.clear();
    for (const field of changed) if (!this.changedElsewhere.has(field)) this.changed.add(field);
  }

  /**
   * Merges what other tabs saved about the bag, except the basket, which is reloaded from the
   * platform. Also saves this tab's own changes, so that `savedBasket()` isn't older than its basket.
   */
  catchUp(state: RootState): RootState {
    // Choose the fields before `saveNow()`, which clears `changed`.
    const fields = sharedFields.filter(
      (field) => belongsToBag(field) && field.name !== 'basket' && !this.changed.has(field),
    );
    this.saveNow();
    return cipher() ? merge(state, textsIn(readStored('localStorage', stateKey)), fields) : state;
  }

  private saveNow(): void {
    const state = this.unsaved;
    if (!state || this.isStale) return;
    const encryption = cipher();
    if (!encryption) {
      loadCipher().then(
        () => this.saveNow(),
        (failure) => {
          // The next change retries.
          this.unsaved = undefined;
          logger.warn('cannot save the state ', failure);
        },
      );
      return;
    }
    this.unsaved = undefined;
    this.save(state, encryption);
  }

  private save(state: RootState, { encrypt }: NonNullable<ReturnType<typeof cipher>>): void {
    const textOf = (field: SavedField) => {
      const value = valueOf(state, field);
      return value === undefined ? undefined : encrypt(serialize(value, field), passPhrase);
    };
    const changed = (fields: SavedField[]): SavedTexts => {
      const unsaved = fields.filter((field) => this.changed.has(field));
      return Object.fromEntries(unsaved.map((field) => [field.name, textOf(field)]));
    };
    try {
      this.write(changed(sharedFields));
      writeVisit(changed(visitFields));
      this.changed.clear();
    } catch (error) {
      // Storage can be full or disabled. The app still works, but won't remember anything.
      logger.warn('cannot save the state ', error);
    }
  }

  private write(texts: SavedTexts): void {
    if (!Object.keys(texts).length) return;
    const oldValue = localStorage.getItem(stateKey);
    const found = textsIn(oldValue);
    const newValue = JSON.stringify({ ...found, ...texts, saves: `${saveCountOf(found) + 1}` });
    localStorage.setItem(stateKey, newValue);
    this.lastWrite = { oldValue, newValue };
  }
}

function afterPaint(act: () => void): void {
  // Safari has no requestIdleCallback. The timeout is for pages that are never idle because of
  // animations.
  if ('requestIdleCallback' in globalThis) requestIdleCallback(act, { timeout: 500 });
  else setTimeout(act);
}

function merge(state: RootState, texts: SavedTexts, fields: SavedField[]): RootState {
  const merged = {
    ...state,
    appState: { ...state.appState },
    localAppState: { ...state.localAppState },
  };
  for (const { slice, name } of fields) Object.assign(merged[slice], { [name]: read(texts[name]) });
  return reviveStoreModels(merged);
}

/** Whether another tab changed the bag or its order. */
export function changesBag(event: StorageEvent): boolean {
  return (
    event.key === stateKey &&
    fieldsChangedBy(event).some((field) => belongsToBag(field) && !field.canWait)
  );
}

/** Whether another tab changed the waitlist party. */
export function changesParty(event: StorageEvent): boolean {
  const isParty = ({ name }: SavedField) => name === 'waitlistDetails';
  return event.key === stateKey && fieldsChangedBy(event).some(isParty);
}

function fieldsChangedBy({ oldValue, newValue }: StorageWrite): SavedField[] {
  const [before, now] = [textsIn(oldValue), textsIn(newValue)];
  return sharedFields.filter(({ name }) => before[name] !== now[name]);
}

/** Includes the order that was created from the bag. */
function belongsToBag({ owner }: SavedField): boolean {
  return owner === 'basket' || owner === 'lastSessionOrder';
}

/** Returns the basket in browser storage, which can differ from this tab's. */
export function savedBasket(): DataOf<Basket> | undefined {
  return read(textsIn(readStored('localStorage', stateKey))['basket']);
}

/** Returns the waitlist party in browser storage, which can differ from this tab's. */
export function savedParty(): WaitlistParty | undefined {
  return read(textsIn(readStored('localStorage', stateKey))['waitlistDetails']);
}

/** Returns nothing if the visit has timed out. */
function readVisit(): SavedTexts {
  const texts = textsIn(readStored(visitStorage(), visitKey));
  const pause = clock.now() - Number(texts['at'] ?? 0);
  return Math.abs(pause) <= VISIT_TIMEOUT ? texts : {};
}

function writeVisit(texts: SavedTexts): void {
  if (!Object.keys(texts).length) return;
  const visit = { ...readVisit(), ...texts, at: `${clock.now()}` };
  writeStored(visitStorage(), visitKey, JSON.stringify(visit));
}

function textsIn(saved: string | null): SavedTexts {
  return JSON.parse(saved ?? '{}');
}

/**
 * Returns how often the state was saved. Two tabs that save at the same moment write the same
 * number.
 */
function saveCountOf(texts: SavedTexts): number {
  return Number(texts['saves'] ?? 0);
}

/**
 * Returns the id of the signed-in user, or "somebody" if the decryption code can't load. Ignores a
 * user who is still signing up, because a reload would log them out.
 */
function userIdIn(saved: string | null): string | undefined {
  const text = textsIn(saved)['authentication'];
  const data = read<User>(text);
  if (!data) return text && 'somebody';
  const user = new User(data);
  return isMember(user) ? user.userguid : undefined;
}

/** Returns the basket's id, or its encrypted text while the decryption code isn't loaded. */
function basketIdIn(saved: string | null): string | undefined {
  const text = textsIn(saved)['basket'];
  return read<Basket>(text)?.id ?? text;
}

function read<Value>(text: string | undefined): Value | undefined {
  const encryption = cipher();
  return text && encryption ? parse(encryption.decrypt(text, passPhrase)) : undefined;
}

function serialize(value: unknown, { omittedKeys = [] }: SavedField): string {
  return stringify(value, (key, part) => (omittedKeys.includes(key) ? undefined : part));
}
