import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import type { GroupOrder } from '../../core/group-order/group-order';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { Restaurant } from '../../core/restaurant/restaurant';
import {
  authenticate,
  forgetUser,
  setBasket,
  setRedirect,
} from '../../core/state/app-state/app-state.actions';
import {
  setAuthenticationPhone,
  setGroupOrder,
  setGroupOrderChecked,
  setGroupOrderParticipantName,
} from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { refreshTimeSignals } from '../../core/time/present';
import { User } from '../../core/user/user';
import { bacon, fillBag, smokedTroutBenedict } from '../../handoff/testing/fill-bag';
import { AccountService } from '../../shared/account/account.service';
import { BeginOrder } from '../../shared/order/begin-order';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { GroupOrdering } from '../group-ordering.service';
import { Participant } from '../participant.service';
import { GroupOrderInfoComponent } from './group-order-info.component';
import { GroupOrderInviteHandlerComponent } from './group-order-invite-handler.component';
import { GroupOrderShareComponent } from './group-order-share.component';
import { GroupOrdersService } from './group-orders.service';
import { RefreshButtonComponent } from './refresh-button.component';

const oldMill = 7008;

describe('a group order', () => {
  const flows = setUpLocalPlatform();
  const params = { groupOrderId: '' };
  let told: FakeOverlays['alertFailure'];
  let confirm: FakeOverlays['confirm'];
  let show: FakeOverlays['show'];
  const store = () => TestBed.inject(StoreHandle);
  const local = () => store().getValue().localAppState;
  const open = 'PUT /olo/grouporders';

  beforeEach(() => {
    ({ alertFailure: told, confirm, show } = setUpOverlays());
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: ActivatedRoute, useValue: { snapshot: { params, data: {} } } },
      ],
    });
  });

  const groupOrder = (details: Partial<GroupOrder> = {}) =>
    aGroupOrder({
      participants: [{ id: 'host', email: 'Dana@Example.com' }],
      basket: flows.state.basket,
      ...details,
    });
  const signIn = () =>
    store().dispatch(
      authenticate(new User({ email: 'dana@example.com', firstname: 'Dana' } as Partial<User>)),
    );

  it("starts once, and adds the host's name to lines without one", async () => {
    await fillBag(bacon, smokedTroutBenedict);
    const [side, benedict] = flows.state.basket!.products;
    await flows.actions.updateInBasket([
      new BasketProduct({ ...side, recipient: 'Lea' }),
      new BasketProduct({ ...benedict, specialinstructions: 'No dill' }),
    ]);
    signIn();
    const basket = { id: flows.state.basket!.id };
    flows.answer(open, { ...groupOrder({ basket }), hostfullname: null });

    const twoTaps = [1, 2].map(() => TestBed.inject(GroupOrdering).start());
    await Promise.all(twoTaps);

    const lines = () => flows.state.basket!.products;
    const names = () => lines().map(({ recipient }) => recipient);
    await vi.waitFor(() => expect(names()).toEqual(['Lea', 'Dana']));
    expect(lines()[1]).toMatchObject({
      specialinstructions: 'No dill',
      choices: [{ choiceid: 700150101 }],
    });
    expect(show).toHaveBeenCalledOnce();
    const invitation = { groupOrder: { hostfullname: 'Dana' } };
    expect(show.mock.lastCall?.[1]).toMatchObject(invitation);
  });

  it('starts even if the phone reloaded the page during the sign-in', async () => {
    store().dispatch(setRedirect('/'));
    await fillBag(bacon);
    store().dispatch(setGroupOrderChecked(true));
    store().dispatch(setAuthenticationPhone('2175550143'));
    show.mockImplementationOnce(() => signInDana());

    TestBed.inject(AccountService).resumeSignIn();

    await vi.waitFor(() => expect(local().groupOrder?.hostfullname).toBe('Dana'));
    expect(local().isGroupOrderChecked).toBe(false);
  });

  it("if it can't start, says so and keeps the bag unchanged", async () => {
    await fillBag(bacon);
    signIn();
    flows.refuse(open, 400, { message: 'No group orders.' });

    await TestBed.inject(GroupOrdering).start();

    expect(told).toHaveBeenCalledOnce();
    expect(show).not.toHaveBeenCalled();
    expect(local().loading).toBe(false);
    expect(local().groupOrder).toBeUndefined();
  });

  const baconFor = (recipient: string) =>
    new BasketProduct({ productid: bacon, quantity: 1, recipient });
  const addAs = (name: string) => {
    store().dispatch(setGroupOrderParticipantName(name));
    return flows.actions.addToBasket([baconFor(name)]);
  };

  it("if a guest's products can't be removed, they stay in the group order", async () => {
    await fillBag(bacon);
    store().dispatch(setGroupOrder(groupOrder()));
    await addAs('Sam');
    const groupOrdering = TestBed.inject(GroupOrdering);

    flows.refuse('DELETE /olo/baskets/*/products/*', 400, { message: 'The host is checking out.' });
    await groupOrdering.leave();
    expect(told).toHaveBeenCalledOnce();
    expect(local().groupOrderParticipantName).toBe('Sam');

    await groupOrdering.leave();
    expect(flows.state.basket).toBeUndefined();
    expect(local().groupOrder).toBeUndefined();
  });

  const atPlatform = () => TestBed.inject(GroupOrdersService).fetchGroupOrder('go-open');
  const foodAtPlatform = async () =>
    (await atPlatform()).basket.products!.map(({ name, recipient }) => `${recipient}: ${name}`);
  const ofOthers = ['Dana: Market Omelet', 'Sam: Overnight Oats'];

  describe('with two participants of the same name', () => {
    let shared: Basket;
    const ordering = () => TestBed.inject(OloOrderingService);

    beforeEach(async () => {
      const { basket, ...order } = await atPlatform();
      shared = await ordering().getBasket(new Basket(basket));
      await TestBed.inject(GroupOrdering).join({ ...order, basket }, shared);
    });

    it.each([
      { after: 'after a normal response', happens: () => addAs('Sam') },
      {
        after: 'after a lost response',
        happens: async () => {
          flows.loseAnswer('POST /products/batch');
          for (const _ of [1, 2]) flows.loseAnswer(`GET /${shared.id}`);
          await expect(addAs('Sam')).rejects.toThrow();
          await flows.actions.getBasket(true);
        },
      },
      {
        after: 'even if their line ids have changed',
        happens: async () => {
          await addAs('Sam');
          await ordering().deleteFromBasket(shared, flows.state.basket!.products.at(-1)!);
          await ordering().addToBasket(shared, [baconFor('Sam')]);
          await flows.actions.getBasket(true);
        },
      },
    ])(
      'when one of them leaves for another restaurant, loses their products $after',
      async ({ happens }) => {
        await happens();
        expect(await foodAtPlatform()).toEqual([...ofOthers, 'Sam: Bacon']);

        await flows.actions.createBasket(oldMill);

        await vi.waitFor(async () => expect(await foodAtPlatform()).toEqual(ofOthers));
        expect(flows.state.basket).toMatchObject({ vendorid: oldMill, products: [] });
      },
    );

    it('if a lost response led to duplicates, removes all of them', async () => {
      flows.loseAnswer('POST /products/batch');
      for (const _ of [1, 2]) flows.loseAnswer(`GET /${shared.id}`);
      await expect(addAs('Eva')).rejects.toThrow();
      await addAs('Eva');
      expect(await foodAtPlatform()).toEqual([...ofOthers, 'Eva: Bacon', 'Eva: Bacon']);
      flows.loseAnswer('POST /products/batch');
      for (const _ of [1, 2]) flows.loseAnswer(`GET /${shared.id}`);
      await expect(addAs('Eva')).rejects.toThrow();

      await TestBed.inject(GroupOrdering).leave();

      expect(await foodAtPlatform()).toEqual(ofOthers);
    });
  });

  describe('during checkout', () => {
    const lock = 'PUT /olo/grouporders/go-open';

    beforeEach(async () => {
      await signInDana();
      store().dispatch(setGroupOrder(await atPlatform()));
    });

    it('is locked until the host leaves, even if the response was lost', async () => {
      flows.loseAnswer(lock);
      await TestBed.inject(GroupOrdering).setLocked(true);
      expect(await atPlatform()).toMatchObject({ status: 'locked' });

      await TestBed.inject(GroupOrdering).setLocked(false);
      expect(await atPlatform()).toMatchObject({ status: 'open' });
    });

    it.each([
      {
        event: 'the host refreshes the bag',
        happens: async () => (await openScreen(RefreshButtonComponent)).press('Refresh'),
      },
      { event: 'a minute has passed', happens: async () => refreshTimeSignals() },
    ])('if the host leaves without a connection, is unlocked when $event', async ({ happens }) => {
      store().dispatch(setBasket(new Basket((await atPlatform()).basket)));
      const groupOrdering = TestBed.inject(GroupOrdering);
      await groupOrdering.setLocked(true);
      const update = vi.spyOn(TestBed.inject(GroupOrdersService), 'updateGroupOrder');
      update.mockRejectedValue(new HttpErrorResponse({ status: 0 }));
      await groupOrdering.setLocked(false);
      TestBed.tick();
      await waitForRequests();
      // This also waits for the attempts that are already queued.
      await groupOrdering.setLocked(false);
      update.mockRestore();
      expect(await atPlatform()).toMatchObject({ status: 'locked' });

      await happens();
      TestBed.tick();

      await vi.waitFor(async () => expect(await atPlatform()).toMatchObject({ status: 'open' }));
    });

    it('stays locked if the host pays in another tab', async () => {
      const change = vi.spyOn(TestBed.inject(GroupOrdersService), 'updateGroupOrder');
      store().dispatch(setGroupOrder({ ...(await atPlatform()), status: 'locked' }));
      const query = vi.fn(async () => ({ held: [{ name: 'host-pays' }] }));
      Object.assign(navigator, { locks: { query } });

      TestBed.inject(GroupOrdering);
      TestBed.tick();
      await vi.waitFor(() => expect(query).toHaveBeenCalledOnce());
      await waitForRequests();

      expect(change).not.toHaveBeenCalled();
      Reflect.deleteProperty(navigator, 'locks');
    });

    it('stays a delivery if the host logs out, but hides the address', async () => {
      const address = new DeliveryAddress({
        streetaddress: '12 Tailor St',
        city: 'Quillhaven',
        zipcode: '60991',
      });
      store().dispatch(setBasket(new Basket((await atPlatform()).basket)));
      await flows.actions.setDispatchAddress(address);

      await TestBed.inject(AccountService).handleOnLogout();
      await flows.actions.getBasket(true);
      const { products } = flows.state.basket!;
      expect(flows.state.basket).toMatchObject({ deliverymode: 'dispatch' });
      expect(flows.state.basket?.deliveryaddress).toBeUndefined();

      await signInDana();
      await flows.actions.getBasket(true);
      expect(flows.state.basket).toMatchObject({ products, deliveryaddress: address });
    });

    it('is unlocked if the host logs out', async () => {
      await TestBed.inject(GroupOrdering).setLocked(true);
      // On a slow connection, the log-out must not overtake the unlocking.
      flows.delay(lock, 200);
      await TestBed.inject(AccountService).handleOnLogout();
      await vi.waitFor(async () => expect(await atPlatform()).toMatchObject({ status: 'open' }));
    });

    it('is unlocked if the host logs out before the response to its lock arrives', async () => {
      const groupOrders = TestBed.inject(GroupOrdersService);
      const update = groupOrders.updateGroupOrder.bind(groupOrders);
      vi.spyOn(groupOrders, 'updateGroupOrder').mockImplementationOnce(async (...change) => {
        await update(...change);
        return new Promise(() => {});
      });
      void TestBed.inject(GroupOrdering).setLocked(true);
      await vi.waitFor(async () => expect(await atPlatform()).toMatchObject({ status: 'locked' }));

      await TestBed.inject(AccountService).handleOnLogout();

      await vi.waitFor(async () => expect(await atPlatform()).toMatchObject({ status: 'open' }));
    });

    it('is unlocked if the host logs out in another tab', async () => {
      await TestBed.inject(GroupOrdersService).updateGroupOrder('go-open', { islocked: true });
      store().dispatch(setGroupOrder(await atPlatform()));
      const query = async () => ({ held: [{ name: 'host-pays' }] });
      Object.assign(navigator, { locks: { query } });

      await TestBed.inject(AccountService).handleOnLogout();

      await vi.waitFor(async () => expect(await atPlatform()).toMatchObject({ status: 'open' }));
      Reflect.deleteProperty(navigator, 'locks');
    });

    it("warns the host about their friends' products before they leave", async () => {
      await fillBag(bacon);
      store().dispatch(setGroupOrder(await atPlatform()));
      const { selectedLocation } = flows.state;
      confirm.mockResolvedValueOnce(false).mockResolvedValueOnce(false);
      await TestBed.inject(AccountService).handleOnLogout();
      await TestBed.inject(BeginOrder).beginOrderAt(
        new Restaurant({ id: 1, isavailable: true, supportsonlineordering: true }),
      );

      const word = 'food is in your group order';
      const invitation = await openScreen(GroupOrderInfoComponent, { close: () => undefined });
      expect(invitation.text()).toContain(word);
      const friends = { description: expect.stringContaining(word) };
      expect(confirm.mock.calls).toEqual(
        [friends, friends].map((q) => [expect.objectContaining(q)]),
      );
      expect(flows.state).toMatchObject({
        selectedLocation,
        authentication: { firstname: 'Dana' },
      });
    });

    it('after an interrupted checkout, is unlocked when the app starts', async () => {
      await TestBed.inject(GroupOrdersService).updateGroupOrder('go-open', { islocked: true });
      store().dispatch(setGroupOrder(await atPlatform()));

      TestBed.inject(GroupOrdering);

      await vi.waitFor(async () => expect(await atPlatform()).toMatchObject({ status: 'open' }));
    });
  });

  it('after the host has signed out, adding a product asks for a name', async () => {
    await fillBag(bacon);
    signIn();
    store().dispatch(setGroupOrder(groupOrder()));
    store().dispatch(setGroupOrderParticipantName('Dana'));
    expect(await TestBed.inject(Participant).ensureNamed()).toBe(true);

    store().dispatch(forgetUser());

    expect(await TestBed.inject(Participant).ensureNamed()).toBe(false);
    expect(show).toHaveBeenCalledOnce();
    expect(local().groupOrder).toBeDefined();
  });

  it('leaves the device of a participant who logged out when another user signs in', async () => {
    const member = (name: string) =>
      new User({ userguid: name, email: `${name}@example.com`, phone: '2175550188' });
    await fillBag(bacon);
    store().dispatch(authenticate(member('sam')));
    store().dispatch(setGroupOrder(groupOrder()));
    await TestBed.inject(AccountService).handleOnLogout();
    expect(local().groupOrder).toBeDefined();

    store().dispatch(authenticate(member('lina')));

    expect(local().groupOrder).toBeUndefined();
    expect(flows.state.basket).toBeUndefined();
  });

  it("is cleared with its bag, together with the participant's name", async () => {
    await fillBag(bacon);
    store().dispatch(setGroupOrder(groupOrder()));
    store().dispatch(setGroupOrderParticipantName('Sam'));
    store().dispatch(setBasket(flows.state.basket));
    expect(local().groupOrderParticipantName).toBe('Sam');

    await fillBag(bacon);

    expect(local().groupOrder).toBeUndefined();
    expect(local().groupOrderParticipantName).toBeUndefined();
  });

  it.each([
    ['go-open', undefined, '/menu'],
    ['go-done', 'Grouporder.closed.title', '/'],
    ['go-unknown', 'Error.title', '/'],
  ])(
    "an invitation to %s doesn't change the guest's current group order",
    async (id, title, page) => {
      await fillBag(bacon);
      store().dispatch(setGroupOrder(groupOrder()));
      params.groupOrderId = id;

      await openScreen(GroupOrderInviteHandlerComponent);

      await vi.waitFor(() => expect(title ? confirm : show).toHaveBeenCalledOnce());
      if (title) expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ title }));
      expect(TestBed.inject(Router).url).toBe(page);
      expect(local().groupOrder?.id).toBe('go-1');
    },
  );

  it('an invitation that could not be loaded stays open and can be tried again', async () => {
    params.groupOrderId = 'go-open';
    flows.refuse('GET /olo/grouporders/go-open', 503);
    const invitation = await openScreen(GroupOrderInviteHandlerComponent);
    const { url } = TestBed.inject(Router);

    await vi.waitFor(() => expect(invitation.text()).toContain('This page could not be loaded.'));
    expect(TestBed.inject(Router).url).toBe(url);
    // Slow phones handle both taps of a double tap before the page changes.
    invitation.find('Try again')!.click();
    invitation.find('Try again')!.click();

    await vi.waitFor(() => expect(show).toHaveBeenCalled());
    await waitForRequests();
    expect(show).toHaveBeenCalledOnce();
  });

  it('joining another group order asks for a name again', async () => {
    await fillBag(bacon);
    const join = (id: string) =>
      TestBed.inject(GroupOrdering).join(groupOrder({ id }), flows.state.basket!);
    store().dispatch(setGroupOrder(groupOrder()));
    store().dispatch(setGroupOrderParticipantName('Sam'));

    await join('go-1');
    expect(local().groupOrderParticipantName).toBe('Sam');
    await join('go-2');
    expect(local().groupOrderParticipantName).toBeUndefined();
    signIn();
    await join('go-of-their-own');
    expect(local().groupOrderParticipantName).toBe('Dana');
  });

  it.each([
    { what: 'closing the share sheet copies no link', failure: 'Share canceled', copied: 0 },
    { what: "if sharing isn't supported, copies the link", failure: 'Not supported', copied: 1 },
  ])('$what', async ({ failure, copied }) => {
    const writeText = vi.fn(async () => undefined);
    const share = vi.fn(() => Promise.reject(new Error(failure)));
    const browser = { clipboard: { writeText }, share };
    Object.assign(navigator, browser);
    const window = await openScreen(GroupOrderShareComponent, {
      groupOrder: groupOrder(),
      close: vi.fn(),
    });
    await window.press('SHARE INVITES');
    await vi.waitFor(() => expect(share).toHaveBeenCalledOnce());
    await window.fixture.whenStable();
    expect(writeText).toHaveBeenCalledTimes(copied);
    for (const name in browser) Reflect.deleteProperty(navigator, name);
  });
});
