/*
 * Runs a real store against the browser's storage and checks what is left after a reload, a
 * sign-out, a long pause or a write by another tab. `start()` plays the reload: it fires
 * `pagehide`, so that earlier stores write their pending changes, and then builds a new store that
 * restores them. Browser storage is thus the link between two calls, and the hooks empty it and
 * flush pending saves to keep the tests apart. Extra `SavedState` objects or hand-made `storage`
 * events play other tabs, since browsers don't send that event to the window that wrote.
 */
import { TestBed } from '@angular/core/testing';
import { stringify } from 'flatted';
import { Basket } from '../../basket/basket';
import { libraryEnvironment } from '../../config/environment';
import { encrypt } from '../../encryption/encryption';
import { LastSessionOrder } from '../../order/last-session-order';
import { PaymentData } from '../../payment/payment-data';
import { TipPreset } from '../../payment/tip-preset';
import { aBasket, aMenu, aRestaurant, openOn } from '../../testing/records';
import { clock } from '../../time/clock';
import { OAuthToken } from '../../user/oauth-token';
import { Restaurant } from '../../restaurant/restaurant';
import { User } from '../../user/user';
import type { AppState } from '../app-state/app-state';
import * as app from '../app-state/app-state.actions';
import * as local from '../local-app-state/local-app-state.actions';
import { provideAppStore } from '../provide-app-store';
import { type RootState, StoreHandle } from '../root-state';
import { beginVisit } from './field-expiry';
import { catchUpWithTabs, provideSavedState } from './persist-store';
import { savedFields, valueOf } from './saved-fields';
import { savedBasket, SavedState } from './saved-state';

/**
 * Has to equal `stateKey`, because the `storage` listener of `SavedState` ignores events with
 * another key.
 */
const storageKey = 'reduxStore';
/**
 * Builds a stored field the way `SavedState` does, with `flatted` first and then encryption under
 * the same pass phrase. Otherwise `read` couldn't decrypt and parse it.
 */
const textOf = (record: unknown) => encrypt(stringify(record), libraryEnvironment.apiClientId);
const [ten, fifteen, twenty] = [10, 15, 20].map((key) => new TipPreset({ key }));
/**
 * `SavedState` saves synchronously on `pagehide` once the cipher is loaded, so tests needn't wait
 * for the page-load delay or an idle moment.
 */
const leavePage = () => dispatchEvent(new Event('pagehide'));

/** Starts the app. Another call simulates a reload on the same device. */
function start(): StoreHandle {
  // Has to come before the new store is created, because that store reads storage while it starts
  // and would miss changes that are still pending.
  leavePage();
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [provideAppStore(), provideSavedState()] });
  return TestBed.inject(StoreHandle);
}

describe('the saved state', () => {
  beforeEach(() => {
    localStorage.clear();
    sessionStorage.clear();
  });
  afterEach(() => {
    clock.reset();
    vi.restoreAllMocks();
    vi.useRealTimers();
    // `SavedState` doesn't remove its window listeners, so a change still pending here would be
    // written by the first `start()` of the next test, after its storage was emptied. Flushing it
    // now lets `beforeEach` clear it away.
    leavePage();
  });

  it('a reload restores user, bag and restaurant', () => {
    const store = start();
    const hours = { type: 'business' as const, ranges: [openOn(10, '07:00', '14:30')] };
    const restaurant = aRestaurant({ calendars: { calendar: [hours] } });
    store.dispatch(app.authenticate(new User({ firstName: 'Dana' })));
    store.dispatch(
      app.authenticateOauth(new OAuthToken({ token: 'at-abc', refreshToken: 'rt-9' })),
    );
    store.dispatch(app.setMenu(aMenu({ restaurant })));
    store.dispatch(app.setLocation(restaurant));
    store.dispatch(app.setBasket(aBasket({ restaurant, timewanted: '20260310 12:15' })));
    store.dispatch(local.setAuthenticationMode('login'));

    const { appState, localAppState } = start().getValue();

    const { authentication, authenticationOauth, selectedLocation, basket } = appState;
    // Storage holds plain data without methods. `reviveStoreModels` has to rebuild the records, or
    // calls such as `getRefreshToken()` would fail after a reload.
    expect(authentication).toBeInstanceOf(User);
    expect(authentication?.firstname).toBe('Dana');
    expect(authenticationOauth?.getRefreshToken()).toBe('rt-9');
    expect(selectedLocation?.carryoutHoursLabel?.[2]?.hours).toBe('7:00 AM to 2:30 PM');
    // The key `menu` is omitted when the restaurant is saved, and the selected menu isn't a saved
    // field, so `linkMenu` has nothing to attach after the reload.
    expect(selectedLocation?.menu).toBeNull();
    expect(basket).toBeInstanceOf(Basket);
    expect(basket?.products).toMatchObject([{ name: 'Market Omelet', quantity: 1 }]);
    expect(basket?.timewanted?.format()).toBe('2026-03-10T12:15:00-05:00');
    expect(localAppState.authMode).toBe('login');
  });

  it('a reload restores the bag with its own restaurant, even if another one was selected', () => {
    const store = start();
    const calendars = [{ type: 'business' as const, ranges: [openOn(10, '07:00', '14:30')] }];
    const restaurant = aRestaurant({ calendars, cuvel: { menuVersion: 'summer' }, menu: aMenu() });
    store.dispatch(app.setBasket(aBasket({ restaurant })));
    // The bag belongs to restaurant 7001, while 7002 is now selected. If the bag were restored
    // with the selected restaurant, the id below would be wrong.
    store.dispatch(app.setLocation(aRestaurant({ id: 7002 })));

    const { basket } = start().getValue().appState;

    expect(basket?.restaurant).toBeInstanceOf(Restaurant);
    // `cuvel` and the calendars survive here because the omitted keys of `basket` don't name them.
    // Those of `lastSessionOrder` do.
    expect(basket?.restaurant).toMatchObject({ id: 7001, cuvel: { menuVersion: 'summer' } });
    expect(basket?.restaurant?.carryoutHoursLabel?.[2]?.hours).toBe('7:00 AM to 2:30 PM');
    expect(basket?.restaurant?.menu).toBeNull();
  });

  it('a reload restores the last order with its ready time and restaurant', () => {
    const restaurant = aRestaurant({ telephone: '217 555 0101', menu: aMenu() });
    const orderResponse = { id: 'or-1', restaurant, readytime: '20260310 09:12' };
    start().dispatch(app.setLastSessionOrder(new LastSessionOrder({ orderResponse })));

    const order = start().getValue().appState.lastSessionOrder?.orderResponse;

    expect(order?.readytime?.format()).toBe('2026-03-10T09:12:00-05:00');
    expect(order?.restaurant).toMatchObject({ telephone: '217 555 0101', menu: null });
  });

  it('saving the last order omits payment secrets', () => {
    // The secrets sit at several depths, because `serialize` has to drop the listed keys wherever
    // they occur. `billingfields` goes as a whole, and the PIN inside it too, while `amount` next
    // to it stays.
    const secrets = { cardnumber: '4111111111111111', cvv: '987', token: 'tok-secret' };
    const billingfields = [{ name: 'pin', value: 'pin-secret' }];
    const order = new LastSessionOrder({
      basket: aBasket(),
      paymentData: new PaymentData({
        lastname: 'Reyes',
        authtoken: 'auth-secret',
        token: 'tok-secret',
        billingaccounts: [{ ...secrets, billingfields, amount: 12 }],
      }),
    });
    const store = start();

    store.dispatch(app.setLastSessionOrder(order));

    // The keys are left out only while the order is serialized, so the store still holds the same
    // object.
    expect(store.getValue().appState.lastSessionOrder).toBe(order);
    const { lastSessionOrder } = start().getValue().appState;
    expect(lastSessionOrder?.basket?.products).toHaveLength(1);
    expect(lastSessionOrder?.paymentData).toMatchObject({
      lastname: 'Reyes',
      billingaccounts: [{ amount: 12 }],
    });
    // Searches for the values instead of the keys, so a secret that was saved under some other key
    // would be found as well.
    expect(JSON.stringify(lastSessionOrder)).not.toMatch(/4111|987|secret/);
  });

  it('a burst of actions causes one write, an unsaved field none', () => {
    vi.useFakeTimers();
    const store = start();
    const write = vi.spyOn(Storage.prototype, 'setItem');

    // `isLoading` or not, a field that isn't in `savedFields` leaves the list of changes empty,
    // and no save is scheduled.
    store.dispatch(local.setLoading(true));
    vi.runAllTimers();
    expect(write).not.toHaveBeenCalled();

    store.dispatch(app.setBasket(aBasket()));
    // The first action has already set the timer, and `unsaved` is filled, so this one adds its
    // field to the same write instead of setting a second timer.
    store.dispatch(app.setTipPreset(fifteen));
    expect(write).not.toHaveBeenCalled();
    vi.runAllTimers();
    // Leaving the page must not write again: `saveNow` has emptied `unsaved`, so the count stays
    // at 1.
    leavePage();
    expect(write).toHaveBeenCalledTimes(1);
  });

  it('changes are written at once after guest input, otherwise when the page has loaded', () => {
    vi.useFakeTimers();
    const store = start();
    const write = vi.spyOn(Storage.prototype, 'setItem');
    // Counts the writes of its own interval only, but the time adds up over the calls. The first
    // two reach 1 and then 4 seconds, and the page-load delay of 3 seconds ends between them.
    const writesWithin = (seconds: number) => {
      write.mockClear();
      vi.advanceTimersByTime(seconds * 1000);
      return write.mock.calls.length;
    };

    store.dispatch(app.setLocation(aRestaurant()));
    expect(writesWithin(1)).toBe(0);
    expect(writesWithin(3)).toBe(1);

    document.body.click();
    // This field has `canWait`, so even after the click it waits for the page-load delay. The
    // location has no such mark: it triggers a save right away, which takes the waiting field
    // along.
    store.dispatch(app.confirmationPageViewed(true));
    expect(writesWithin(1)).toBe(0);
    store.dispatch(app.setLocation(aRestaurant({ id: 7002 })));
    expect(writesWithin(1)).toBe(1);
    expect(start().getValue().appState).toMatchObject({ confirmationPageViewed: true });
  });

  it('saving in one tab keeps the fields that another tab wrote', () => {
    const state = start().getValue();
    const save = (tab: SavedState, appState: Partial<AppState>) => {
      // `in` also selects a field whose new value is `undefined`, so clearing a field counts as a
      // change.
      const changed = savedFields.filter(({ name }) => name in appState);
      tab.scheduleSave({ ...state, appState: { ...state.appState, ...appState } }, changed);
      leavePage();
    };
    const [one, other] = [new SavedState(), new SavedState()];
    const lastOrder = new LastSessionOrder({ orderResponse: { id: 'or-1' } });
    save(one, { lastSessionOrder: lastOrder, unansweredPayment: { basketId: 'b-1' } });
    // This tab's state has no last order, yet the first tab's order stays: `write` merges the
    // changed fields into the stored text and leaves the others as they are.
    save(other, { tipPreset: fifteen });

    const { lastSessionOrder, unansweredPayment, tipPreset } = start().getValue().appState;

    expect(lastSessionOrder?.orderResponse?.id).toBe('or-1');
    expect({ unansweredPayment, tipPreset }).toEqual({
      unansweredPayment: { basketId: 'b-1' },
      tipPreset: fifteen,
    });
  });

  describe('when two tabs save at the same moment', () => {
    /** Both tabs start from the same saved state, and the other one writes last. */
    function saveAtOnce(
      before: Partial<AppState>,
      here: Partial<AppState>,
      there: object,
    ): AppState {
      const state = start().getValue();
      const tab = new SavedState();
      const save = (appState: Partial<AppState>) => {
        const changed = savedFields.filter(({ name }) => name in appState);
        tab.scheduleSave({ ...state, appState: { ...state.appState, ...appState } }, changed);
        leavePage();
        return localStorage.getItem(storageKey)!;
      };
      // Both later writes build on this text. If its save count is 1, each of them gets 2, and
      // equal counts tell `restoreOverwritten` that neither tab had seen the other's write.
      const found = save(before);
      const newValue = save(there);
      localStorage.setItem(storageKey, found);
      // Has to be the tab's last save, because `restoreOverwritten` compares the event's
      // `oldValue` with `lastWrite`. Saved in the other order, the tab would take the event for an
      // ordinary change and repair nothing.
      const oldValue = save(here);
      localStorage.setItem(storageKey, newValue);
      dispatchEvent(new StorageEvent('storage', { key: storageKey, oldValue, newValue }));
      return start().getValue().appState;
    }

    it('contains the changes of both', () => {
      const unansweredPayment = { basketId: 'b-1' };
      const saved = saveAtOnce(
        { tipPreset: ten, basket: aBasket() },
        { tipPreset: twenty, basket: undefined, unansweredPayment },
        { tipPreset: fifteen, userTip: true },
      );
      // Both changed `tipPreset`, so the later 15 wins over 20. The payment and the removal of the
      // basket were changed here alone, so this tab writes them again on top of the other's
      // `userTip`.
      expect(saved).toMatchObject({ tipPreset: fifteen, userTip: true, unansweredPayment });
      expect(saved.basket).toBeUndefined();
    });

    it('drops changes of a user who signed out in the other tab', () => {
      const saved = saveAtOnce(
        { authentication: new User({ userId: 'us-1', phone: '2175550143' }) },
        { basket: aBasket() },
        { authentication: undefined },
      );
      expect(saved.basket).toBeUndefined();
    });
  });

  describe('when another tab writes', () => {
    function writeElsewhere(records: Record<string, unknown>): void {
      const texts = Object.entries(records).map(([name, record]) => [name, textOf(record)]);
      const newValue = JSON.stringify(Object.fromEntries(texts));
      localStorage.setItem(storageKey, newValue);
      // With `{}` as the old text, the given records are exactly the fields that count as changed.
      // It also can't match this tab's last write, which contains a save count, so no repair
      // starts.
      dispatchEvent(new StorageEvent('storage', { key: storageKey, oldValue: '{}', newValue }));
    }

    it('does not overwrite its changes until the guest returns', () => {
      const isHere = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
      const store = start();
      store.dispatch(app.setBasket(aBasket({ id: 'bk-empty', products: [] })));
      writeElsewhere({ basket: aBasket({ id: 'bk-there' }) });
      // Without focus, the other tab's write has marked `basket` as changed elsewhere, so this
      // change isn't recorded for saving.
      store.dispatch(app.setBasket());
      leavePage();
      expect(savedBasket()?.id).toBe('bk-there');

      isHere.mockReturnValue(true);
      // `scheduleSave` drops those marks before it records the change, so the first change after
      // the guest's return is already saved.
      store.dispatch(app.setBasket(aBasket({ id: 'bk-here' })));
      expect(start().getValue().appState.basket?.id).toBe('bk-here');
    });

    it.each([
      { who: 'a user who has signed in there', phone: '2175550143', saves: false },
      // Reloading would log them out.
      { who: 'a new user who has no phone number yet', phone: null, saves: true },
    ])('with $who, saves instead of reloading: $saves', ({ phone, saves }) => {
      const store = start();
      writeElsewhere({ authentication: new User({ userId: 'us-9', phone }) });
      store.dispatch(app.setTipPreset(fifteen));
      leavePage();
      // The stored text is plain JSON with field names as keys. Only the values are encrypted, so
      // a name can be checked without decrypting.
      expect('tipPreset' in JSON.parse(localStorage.getItem(storageKey)!)).toBe(saves);
    });

    it('`catchUpWithTabs` loads its changes to the bag', () => {
      const store = start();
      store.dispatch(app.setBasket(aBasket()));
      store.dispatch(app.setTipPreset(fifteen));
      // Saves both changes, so they no longer count as this tab's own. `userTip` below is still
      // unsaved when `catchUpWithTabs` runs, and is therefore kept.
      leavePage();
      writeElsewhere({ unansweredPayment: { basketId: 'b-1' }, groupOrder: { id: 'go-1' } });
      store.dispatch(app.setUserTip());

      store.dispatch(catchUpWithTabs());

      const { appState, localAppState } = store.getValue();
      expect(appState).toMatchObject({ unansweredPayment: { basketId: 'b-1' }, userTip: true });
      // The stored text now lacks the basket and the tip preset. Catching up skips `basket`, but
      // takes over the missing preset as cleared.
      expect(appState.basket).toBeDefined();
      expect(appState.tipPreset).toBeUndefined();
      expect(localAppState.groupOrder).toEqual({ id: 'go-1' });
    });
  });

  describe('after a user’s session expired', () => {
    const member = (userId: string) => new User({ userId, phone: '2175550143' });
    const ofTheDevice = ['selectedLocation', 'mobileAppSettings', 'activeTrip'];
    const filled = (store: StoreHandle) =>
      savedFields.filter((field) => valueOf(store.getValue(), field)).map(({ name }) => name);

    /** Starts the app with a value in each saved field, then expires the session. */
    function signedOut(): StoreHandle {
      const records: Record<string, unknown> = {
        authentication: member('us-1'),
        authenticationOauth: new OAuthToken({ token: 'at-abc' }),
        selectedLocation: aRestaurant(),
        basket: aBasket(),
        lastSessionOrder: { orderResponse: { id: 'or-1' } },
        waitlistDetails: { id: 'pa-1' },
        leftBehind: undefined,
      };
      const texts = savedFields.map(({ name }) => [
        name,
        textOf(name in records ? records[name] : 'hers'),
      ]);
      localStorage.setItem(storageKey, JSON.stringify(Object.fromEntries(texts)));
      const store = start();
      store.dispatch(app.authenticate());
      store.dispatch(app.authenticateOauth());
      store.dispatch(app.pendingAccountConfirmation());
      return start();
    }

    it('keeps their data until another user signs in', () => {
      const hers = signedOut();
      // Taken after the sign-out, so what `log-out` clears is already missing. `leftBehind` is
      // left out because it is empty again once the same user is back.
      const left = filled(hers).filter((name) => name !== 'leftBehind');
      hers.dispatch(app.authenticate(member('us-1')));
      expect(filled(start())).toEqual(['authentication', ...left]);

      const his = signedOut();
      his.dispatch(app.authenticate(member('us-2')));
      expect(filled(start()).sort()).toEqual(['authentication', ...ofTheDevice].sort());
    });

    it('keeps what a guest started since, even if another user signs in', () => {
      const store = signedOut();
      store.dispatch(app.basketTransfer(aBasket({ id: 'bk-2' })));
      // A transfer moves the same food to a new basket, so the bag still counts as hers.
      expect(store.getValue().localAppState.leftBehind?.belongings).toContain('basket');

      // A newly set basket is the guest's own and outlasts the next sign-in. The waitlist party
      // wasn't replaced, so it goes.
      store.dispatch(app.setBasket(aBasket({ id: 'bk-3' })));
      store.dispatch(app.authenticate(member('us-2')));

      const { appState, localAppState } = store.getValue();
      expect(appState.basket?.id).toBe('bk-3');
      expect(localAppState.waitlistDetails).toBeUndefined();
    });
  });

  describe('data of a visit', () => {
    /** Starts the app with an unfinished sign-in. */
    function visit(): StoreHandle {
      const store = start();
      store.dispatch(app.setRedirect('/order/my-bag'));
      store.dispatch(local.setAuthenticationPhone('2175550143'));
      store.dispatch(local.setGroupOrderChecked(true));
      return store;
    }
    const kept = ({ appState, localAppState }: RootState) => [
      appState.redirect,
      localAppState.authPhone,
      localAppState.isGroupOrderChecked,
    ];
    const pass = (minutes: number) => clock.set(clock.now() + minutes * 60_000);

    it('survives a reload, but not closing the tab or a long pause', () => {
      visit();
      pass(9);
      expect(kept(start().getValue())).toEqual(['/order/my-bag', '2175550143', true]);
      leavePage();
      // Stands for closing the tab. The page is left first, because `start()` fires `pagehide`
      // again and a change still pending then would refill the storage.
      sessionStorage.clear();
      expect(kept(start().getValue())).toEqual([undefined, undefined, undefined]);

      visit();
      // The save stamps the visit with the current time, so it has to come before the pause. The
      // restart then finds a gap of 660,000 ms, more than `VISIT_TIMEOUT`. Without this call,
      // `start()` would save after the pause and the gap would be 0.
      leavePage();
      pass(11);
      expect(kept(start().getValue())).toEqual([undefined, undefined, undefined]);
    });

    it('is cleared when a new visit begins in an open app, while other data stays', () => {
      const store = visit();
      store.dispatch(app.setBasket(aBasket()));
      store.dispatch(beginVisit());
      for (const state of [store.getValue(), start().getValue()]) {
        expect(kept(state)).toEqual([undefined, undefined, undefined]);
        expect(state.appState.basket).toBeDefined();
      }
    });
  });

  it('a full or disabled storage doesn’t break the store', () => {
    const refuse = () => {
      throw new DOMException('No.', 'QuotaExceededError');
    };
    vi.spyOn(Storage.prototype, 'getItem').mockImplementation(refuse);
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(refuse);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const store = start();

    store.dispatch(app.setTipPreset(ten));
    // The write throws here, and `save` catches the error. The next action must still reach the
    // store.
    leavePage();
    store.dispatch(app.setTipPreset(fifteen));

    expect(store.getValue().appState.tipPreset).toBe(fifteen);
  });

  it('an unreadable saved state is logged and removed', () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // Valid JSON, but the basket's text can't be decrypted and parsed, so `restore` fails as a
    // whole: it logs once, replaces the stored text with `{}` and returns the initial state.
    localStorage.setItem(storageKey, '{"basket":"damaged"}');

    expect(start().getValue().appState.basket).toBeUndefined();

    expect(log).toHaveBeenCalledOnce();
    expect(localStorage.getItem(storageKey)).not.toContain('damaged');
  });
});
