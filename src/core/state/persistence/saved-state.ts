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
import { reviveStoreModels } from './revive-store-models';
import { endsWithVisit, SavedField, savedFields, valueOf } from './saved-fields';
import { longestPause, visitArea } from './visit';

const passPhrase = libraryEnvironment.apiClientId;
const logger = new LoggerService('SavedState');

/** In milliseconds: until then, a page needs the processor for what the guest waits for. */
const restlessness = 3000;

const visitKey = 'visit';

const ofVisit = savedFields.filter(endsWithVisit);
/** The fields that all tabs of a browser have in common. */
const shared = savedFields.filter((field) => !endsWithVisit(field));

type SavedTexts = Partial<Record<string, string>>;

/** All that is saved, before a tab has written and after it. */
type Writing = Pick<StorageEvent, 'oldValue' | 'newValue'>;

/** For the start of the app, before there is a store. A first visit has nothing to read. */
export async function prepareSavedState(): Promise<void> {
  if (readStored('localStorage', stateKey) ?? readStored(visitArea(), visitKey)) await loadCipher();
}

/**
 * The part of the state that this device keeps. Each field is serialised and encrypted by itself
 * when it changes, so that saving another basket costs a basket and not the whole state.
 */
export class SavedState {
  private unsaved?: RootState;
  /** The rest stays as it is: another tab may have written it since. */
  private readonly changed = new Set<SavedField>();
  /** What another tab has written since the guest has left this one: it stays until they are back. */
  private readonly takenOver = new Set<SavedField>();
  /** Until then, whatever changes has come with the page, and not by the guest's doing. */
  private isTouched = false;
  /** Another person has signed in in another tab: what this one still has is not theirs. */
  private isOver = false;
  private lastWriting?: Writing;

  constructor() {
    // A page that is left or hidden may never run again.
    addEventListener('pagehide', () => this.saveNow());
    document.addEventListener('visibilitychange', () => this.saveNow());
    for (const touch of ['pointerdown', 'keydown', 'click']) {
      addEventListener(touch, () => this.expectChanges(), { capture: true, once: true });
    }
    // Who signs in or out in one tab does so in all, and leaves nothing of theirs in the others.
    addEventListener('storage', (event) => {
      if (event.key !== stateKey) return;
      this.putBack(event);
      if (userIn(event.oldValue) !== userIn(localStorage.getItem(stateKey))) {
        this.isOver = true;
        location.reload();
      } else if (!document.hasFocus()) this.yieldTo(event);
    });
  }

  /**
   * Tabs that save in the same moment have not seen each other's writing, and the last one takes the
   * place of the other. Whose got lost writes it again, but for what both have changed, and nothing of
   * somebody who has signed out there.
   */
  private putBack({ oldValue, newValue }: Writing): void {
    const own = this.lastWriting;
    if (own?.newValue !== oldValue) return;
    const texts = textsIn(oldValue);
    const isKnown = savesOf(textsIn(newValue)) > savesOf(texts);
    if (isKnown || userIn(own.oldValue) !== userIn(newValue)) return;
    const theirs = fieldsChangedBy({ oldValue: own.oldValue, newValue });
    const lost = fieldsChangedBy(own).filter((field) => !theirs.includes(field));
    this.write(Object.fromEntries(lost.map(({ name }) => [name, texts[name]])));
  }

  private yieldTo(event: StorageEvent): void {
    for (const field of fieldsChangedBy(event)) {
      this.takenOver.add(field);
      this.changed.delete(field);
    }
  }

  private expectChanges(): void {
    this.isTouched = true;
    loadCipher().catch(() => undefined);
  }

  /** The first state of the store, with what an earlier run has saved laid over it. */
  restore(state: RootState): RootState {
    try {
      const saved = merge(state, textsIn(readStored('localStorage', stateKey)), shared);
      return merge(saved, textsOfVisit(), ofVisit);
    } catch (error) {
      logger.error('error parsing state ', error);
      writeStored('localStorage', stateKey, '{}');
      removeStored(visitArea(), visitKey);
    }
    return state;
  }

  /**
   * Saves the last state of a burst of actions, once the screen has followed them. What the guest has
   * not done can wait until the page is at rest.
   */
  saveSoon(state: RootState, changed: SavedField[]): void {
    const save = () => afterPaint(() => this.saveNow());
    if (this.isTouched && !changed.every(({ canWait }) => canWait)) save();
    else if (!this.unsaved) setTimeout(save, restlessness);
    this.unsaved = state;
    if (document.hasFocus()) this.takenOver.clear();
    for (const field of changed) if (!this.takenOver.has(field)) this.changed.add(field);
  }

  /** What other tabs have made of the bag. Its food is better asked of the platform. */
  catchUp(state: RootState): RootState {
    const fields = shared.filter(
      (field) => belongsToBag(field) && field.name !== 'basket' && !this.changed.has(field),
    );
    return cipher() ? merge(state, textsIn(readStored('localStorage', stateKey)), fields) : state;
  }

  private saveNow(): void {
    const state = this.unsaved;
    if (!state || this.isOver) return;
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

  private save(state: RootState, { encrypt }: NonNullable<ReturnType<typeof cipher>>): void {
    const textOf = (field: SavedField) => {
      const value = valueOf(state, field);
      return value === undefined ? undefined : encrypt(serialise(value, field), passPhrase);
    };
    const changed = (fields: SavedField[]): SavedTexts => {
      const unsaved = fields.filter((field) => this.changed.has(field));
      return Object.fromEntries(unsaved.map((field) => [field.name, textOf(field)]));
    };
    try {
      this.write(changed(shared));
      writeVisit(changed(ofVisit));
      this.changed.clear();
    } catch (error) {
      // The storage can be full or forbidden: the app runs on, and forgets when it ends.
      logger.warn('cannot save the state ', error);
    }
  }

  private write(texts: SavedTexts): void {
    if (!Object.keys(texts).length) return;
    const oldValue = localStorage.getItem(stateKey);
    const found = textsIn(oldValue);
    const newValue = JSON.stringify({ ...found, ...texts, saves: `${savesOf(found) + 1}` });
    localStorage.setItem(stateKey, newValue);
    this.lastWriting = { oldValue, newValue };
  }
}

function afterPaint(act: () => void): void {
  // Safari has no idle callbacks, and a page that hops and turns is never idle.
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

/** Whether another tab has done something with the bag. */
export function changesBag(event: StorageEvent): boolean {
  return (
    event.key === stateKey &&
    fieldsChangedBy(event).some((field) => belongsToBag(field) && !field.canWait)
  );
}

/** Whether another tab has done something with the party on the wait list. */
export function changesParty(event: StorageEvent): boolean {
  const isParty = ({ name }: SavedField) => name === 'waitlistDetails';
  return event.key === stateKey && fieldsChangedBy(event).some(isParty);
}

function fieldsChangedBy({ oldValue, newValue }: Writing): SavedField[] {
  const [before, now] = [textsIn(oldValue), textsIn(newValue)];
  return shared.filter(({ name }) => before[name] !== now[name]);
}

/** Also the order that it has become. */
function belongsToBag({ of: owner }: SavedField): boolean {
  return owner === 'basket' || owner === 'lastSessionOrder';
}

/** The basket that the device keeps, whatever this tab has. */
export function savedBasket(): DataOf<Basket> | undefined {
  return read(textsIn(readStored('localStorage', stateKey))['basket']);
}

/** The party that the device keeps, whatever this tab has. */
export function savedParty(): WaitlistParty | undefined {
  return read(textsIn(readStored('localStorage', stateKey))['waitlistDetails']);
}

/** None of a visit that is over. */
function textsOfVisit(): SavedTexts {
  const texts = textsIn(readStored(visitArea(), visitKey));
  const pause = clock.now() - Number(texts['at'] ?? 0);
  return Math.abs(pause) <= longestPause ? texts : {};
}

function writeVisit(texts: SavedTexts): void {
  if (!Object.keys(texts).length) return;
  const visit = { ...textsOfVisit(), ...texts, at: `${clock.now()}` };
  writeStored(visitArea(), visitKey, JSON.stringify(visit));
}

function textsIn(saved: string | null): SavedTexts {
  return JSON.parse(saved ?? '{}');
}

/** How often it was written. Who has not seen the last writing arrives at the same number. */
function savesOf(texts: SavedTexts): number {
  return Number(texts['saves'] ?? 0);
}

/** Who is signed in. A tab that has never read or kept anything knows only that somebody is. */
function userIn(saved: string | null): string | undefined {
  const text = textsIn(saved)['authentication'];
  const user = read<User>(text);
  return user ? new User(user).userguid : text && 'somebody';
}

function read<Value>(text: string | undefined): Value | undefined {
  const encryption = cipher();
  return text && encryption ? parse(encryption.decrypt(text, passPhrase)) : undefined;
}

function serialise(value: unknown, { leftOut = [] }: SavedField): string {
  return stringify(value, (key, part) => (leftOut.includes(key) ? undefined : part));
}
