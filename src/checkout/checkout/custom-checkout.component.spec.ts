import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, withRouterConfig } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { TemplateService } from '../../api/scripts/template.service';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { CurrentBasket } from '../../api/store-actions/current-basket';
import { PendingPayment } from '../../api/store-actions/pending-payment';
import { SessionActions } from '../../api/store-actions/session-actions';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { GroupOrdering } from '../../bag/group-ordering.service';
import { TipService } from '../../bag/tip.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { PaymentData } from '../../core/payment/payment-data';
import { PaymentType } from '../../core/payment/payment-type';
import { Restaurant } from '../../core/restaurant/restaurant';
import { authenticate } from '../../core/state/app-state/app-state.actions';
import { EventStateSelectors } from '../../core/state/event-state/event-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { User } from '../../core/user/user';
import { bacon, fillBag, frenchToast } from '../../handoff/testing/fill-bag';
import { AccountService } from '../../shared/account/account.service';
import { FormDrafts } from '../../shared/forms/form-drafts';
import { KioskVisit } from '../../shared/kiosk/kiosk-visit';
import { OverlayService, Question } from '../../shared/overlays/overlay.service';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { ApplePayService } from '../payment/provider-checkout/apple-pay.service';
import { GooglePayProvider } from '../payment/provider-checkout/google-pay-provider';
import { PrepaidProvider } from '../payment/provider-checkout/prepaid-provider';
import { CustomCheckoutComponent } from './custom-checkout.component';
import {
  DeliveryInstructionsComponent,
  createInstructionsForm,
} from './delivery-instructions.component';

describe('checkout', () => {
  const flows = setUpLocalPlatform();
  const submission = 'POST /olo/baskets/*/submit/multiplepayments';
  let questions: Question[];
  let opened: object[];

  beforeEach(() => {
    [questions, opened] = [[], []];
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    const { confirm, alertFailure, show } = setUpOverlays();
    confirm.mockImplementation(async (question) => questions.push(question) > 0);
    alertFailure.mockImplementation(async (failure) => expect.fail(JSON.stringify(failure)));
    show.mockImplementation(async (_modal, inputs: { formData?: object } = {}) => {
      opened.push(inputs);
      return inputs.formData && { ...inputs.formData, phone: '(217) 555-0199' };
    });
    TestBed.configureTestingModule({
      providers: [
        provideRouter(
          [{ path: '**', children: [] }],
          withRouterConfig({ resolveNavigationPromiseOnError: true }),
        ),
      ],
    });
  });
  afterEach(() => vi.unstubAllGlobals());

  const address = () => TestBed.inject(Router).url;

  async function openWithCard(...more: number[]) {
    await signInDana();
    await fillBag(bacon, ...more);
    const checkout = await openScreen(CustomCheckoutComponent);
    await vi.waitFor(() => expect(checkout.text()).toContain('ending in'));
    return checkout;
  }

  it('with missing fields, focuses the first one; fixing a field removes its error', async () => {
    await fillBag(bacon);
    const checkout = await openScreen(CustomCheckoutComponent);
    await checkout.fill('First Name', 'Eva');
    await checkout.fill('Email', 'eva@example');
    expect(checkout.text()).toContain('Please enter a valid Email');
    expect(checkout.text()).not.toContain('Phone is required');
    await checkout.fill('Email', 'eva@example.com');
    expect(checkout.text()).not.toContain('Please enter a valid Email');

    const requests = await flows.requestsOf(checkout.press('Place Order'));

    expect(document.activeElement?.id).toBe('checkout-lastName');
    expect(checkout.text()).toContain('Phone is required');
    expect(requests).not.toContain(submission);
  });

  it('restores what a guest entered above the payment, but not for the next bag', async () => {
    const open = async () => {
      const checkout = await openScreen(CustomCheckoutComponent);
      const controlOf = (name: string) => checkout.find<HTMLLabelElement>(name)?.control;
      return { checkout, phone: controlOf('Phone'), signUp: controlOf('Sign me up') };
    };
    await fillBag(bacon);
    const first = await open();
    await first.checkout.press('Sign me up');
    expect(first.checkout.fixture.componentInstance.hasUnsavedInput).toBe(false);
    first.checkout.fixture.destroy();

    const second = await open();
    expect(second.signUp).toMatchObject({ checked: false });
    await second.checkout.fill('Phone', '2175550166');
    expect(second.checkout.fixture.componentInstance.hasUnsavedInput).toBe(false);
    second.checkout.fixture.destroy();

    const third = await open();
    expect(third.phone).toMatchObject({ value: '(217) 555-0166' });
    expect(third.signUp).toMatchObject({ checked: false });
    third.checkout.fixture.destroy();

    flows.actions.clearBasket();
    await fillBag(bacon);
    const next = await open();
    expect(next.phone).toMatchObject({ value: '' });
    expect(next.signUp).toMatchObject({ checked: true });
  });

  it.each([
    {
      place: 'at a kiosk',
      setUp: () => Object.assign(TestBed.inject(ENVIRONMENT), { isKiosk: true }),
    },
    { place: 'as a member', setUp: signInDana },
  ])('opening the page $place saves no draft', async ({ setUp }) => {
    await setUp();
    await fillBag(bacon);
    await openScreen(CustomCheckoutComponent);
    await waitForRequests();
    expect(TestBed.inject(FormDrafts).read('checkoutForm')).toBeUndefined();
  });

  describe('typed delivery instructions', () => {
    const deliverTo = (streetaddress: string, specialinstructions = '') =>
      flows.actions.setDispatchAddress(
        new DeliveryAddress({
          streetaddress,
          city: 'Quillhaven',
          zipcode: '60991',
          specialinstructions,
        }),
      );
    const shownIn = (checkout: Screen) => {
      const { control } = checkout.find<HTMLLabelElement>('Delivery Instructions')!;
      return (control as HTMLTextAreaElement).value;
    };
    const shown = async () => shownIn(await openScreen(CustomCheckoutComponent));

    beforeEach(async () => {
      await fillBag(bacon);
      await deliverTo('12 Tailor St');
      const checkout = await openScreen(CustomCheckoutComponent);
      await checkout.fill('Delivery Instructions', 'Gate code 4711');
      checkout.fixture.destroy();
    });

    it.each([
      { event: 'a reload', happen: async () => undefined, text: 'Gate code 4711' },
      { event: 'signing in on another site', happen: signInDana, text: 'Gate code 4711' },
      { event: 'choosing another address', happen: () => deliverTo('9 Mill Ln'), text: '' },
      {
        event: 'changing them elsewhere',
        happen: () => deliverTo('12 Tailor St', 'Ring twice'),
        text: 'Ring twice',
      },
      {
        event: 'the end of the session, which replaces the bag',
        happen: async () => {
          await signInDana();
          await TestBed.inject(SessionActions).clearAuthentication(true);
        },
        text: 'Gate code 4711',
      },
      {
        event: 'signing out',
        happen: async () => {
          await signInDana();
          await TestBed.inject(AccountService).signOut();
          await deliverTo('12 Tailor St');
        },
        text: '',
      },
    ])('after $event are "$text"', async ({ happen, text }) => {
      await happen();
      expect(await shown()).toBe(text);
    });

    it('are not shown for another address, even if the page stays open below the bag', async () => {
      const checkout = await openScreen(CustomCheckoutComponent);
      expect(shownIn(checkout)).toBe('Gate code 4711');
      await checkout.leave();
      await deliverTo('9 Mill Ln', 'Ring twice');
      await checkout.comeBack();
      await vi.waitFor(() => expect(shownIn(checkout)).toBe('Ring twice'));
    });
  });

  it('two taps place one order and open the confirmation with an empty bag', async () => {
    const checkout = await openWithCard();
    expect(checkout.text()).toContain('Dana Reyes');

    const requests = await flows.requestsOf(
      (async () => {
        const button = checkout.find('Place Order')!;
        button.click();
        button.click();
        await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
        await vi.waitFor(() => expect(flows.state.basket?.products).toEqual([]));
      })(),
    );

    expect(requests.filter((request) => request === submission)).toHaveLength(1);
    expect(JSON.parse(sessionStorage.getItem('checkoutForm')!)).toMatchObject({
      firstName: 'Dana',
      guestoptin: false,
    });
    expect(questions).toEqual([]);
  });

  it('after the order, a dish that was customized but not added starts fresh', async () => {
    const drafts = TestBed.inject(FormDrafts);
    drafts.save('productForms', { 70011202: { specialinstructions: 'Allergic to nuts' } });
    await (await openWithCard()).press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(drafts.read('productForms')).toBeUndefined();
    expect(drafts.read('checkoutForm')).toMatchObject({ firstName: 'Dana' });
  });

  it('joining a group order during submission keeps its bag', async () => {
    const checkout = await openWithCard();
    const shared = await TestBed.inject(OloOrderingService).createBasket(7001);
    const groupOrder = aGroupOrder({ basket: shared });
    flows.delay(submission, 500);

    checkout.find('Place Order')!.click();
    await vi.waitFor(() => expect(TestBed.inject(PendingPayment).isPending).toBe(true));
    await checkout.leave();
    await TestBed.inject(GroupOrdering).join(groupOrder, shared);

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(await TestBed.inject(CurrentBasket).waitForChanges()).toMatchObject({ id: shared.id });
  });

  it('if the bag is replaced during the tap, the new bag is empty after the order', async () => {
    const checkout = await openWithCard();
    flows.delay('POST /olo/baskets/create', 300);
    void flows.actions.initializeBasket();

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(await TestBed.inject(CurrentBasket).waitForChanges()).toMatchObject({ products: [] });
  });

  it('a tap before the cards have loaded places the order', async () => {
    await signInDana();
    await fillBag(bacon);
    TestBed.inject(TipService);
    await vi.waitFor(() => expect(flows.state.basket!.tip).toBeGreaterThan(0));
    flows.delay('GET /olo/baskets/*/billingschemes', 500);
    const checkout = new Screen(TestBed.createComponent(CustomCheckoutComponent));
    void checkout.comeBack();
    await vi.waitFor(() => checkout.find('Place Order')!.click());
    expect(checkout.text()).not.toContain('ending in');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it.each([
    {
      news: 'that the restaurant has closed',
      happen: async () => flows.setTime(breakfast + 12 * 3_600_000),
    },
    {
      news: 'of another total',
      happen: () =>
        TestBed.inject(OloOrderingService).addToBasket(flows.state.basket!, [
          { productid: bacon, quantity: 1 },
        ]),
    },
  ])('a tap during loading shows news $news before placing the order', async ({ happen }) => {
    const { localAppState } = TestBed.inject(StoreHandle);
    let close!: () => void;
    const news = new Promise<void>((resolve) => (close = resolve));
    const alert = vi.spyOn(TestBed.inject(OverlayService), 'alertFailure').mockReturnValue(news);
    await signInDana();
    await fillBag(bacon);
    flows.delay('PUT /olo/baskets/*/tip', 500);
    flows.delay('POST /olo/baskets/*/validate', 1000);
    const checkout = new Screen(TestBed.createComponent(CustomCheckoutComponent));
    void checkout.comeBack();
    await vi.waitFor(() => checkout.find('Place Order')!.click());
    expect(localAppState.loading()).toBe(true);
    await happen();

    await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
    close();
    await checkout.fixture.whenStable();
    expect(checkout.text()).toContain('Place Order');
    expect(questions).toEqual([]);
  });

  it('refreshing the profile while the cards load still shows them', async () => {
    await signInDana();
    await fillBag(bacon);
    flows.delay('GET /olo/baskets/*/billingschemes', 500);
    const checkout = new Screen(TestBed.createComponent(CustomCheckoutComponent));
    void checkout.comeBack();
    await vi.waitFor(() => expect(checkout.text()).toContain('Dana Reyes'));
    TestBed.inject(StoreHandle).dispatch(authenticate(new User({ ...flows.state.authentication })));

    await vi.waitFor(() => expect(checkout.text()).toContain('ending in'));
  });

  it("follows the brand's settings", async () => {
    const offers = ['Log in', 'Sign me up for an account'];
    const own = {
      guestOnly: true,
      kountDeviceIdUrl: 'https://bank.example/device?session=',
      timeSelectionAtCheckout: true,
    };
    await fillBag(bacon);
    const usual = await openScreen(CustomCheckoutComponent);
    for (const offer of offers) expect(usual.text()).toContain(offer);
    expect(usual.element.querySelector('iframe')).toBeNull();
    expect(opened).toEqual([]);
    usual.fixture.destroy();

    Object.assign(TestBed.inject(ENVIRONMENT), own);
    const checkout = await openScreen(CustomCheckoutComponent);
    for (const offer of offers) expect(checkout.text()).not.toContain(offer);
    const { kountSessionId } = flows.state;
    expect(kountSessionId).toMatch(/^[\da-f]{32}$/);
    expect(checkout.element.querySelector('iframe')?.src).toBe(
      own.kountDeviceIdUrl + kountSessionId,
    );
    await vi.waitFor(() => expect(opened).toEqual([{ hideHandOffSelection: true }]));
  });

  it('delivery instructions that load with the address update the counter', async () => {
    const form = TestBed.runInInjectionContext(createInstructionsForm);
    const instructions = await openScreen(DeliveryInstructionsComponent, { form });
    expect(instructions.text()).toContain('125 characters remaining');

    form.reset({ specialInstructions: 'Ring twice' });
    await instructions.fixture.whenStable();
    expect(instructions.text()).toContain('115 characters remaining');
  });

  it.each([
    { browser: 'a browser with a wallet', canMakePayment: { applePay: true }, isOffered: true },
    { browser: 'a browser without a wallet', canMakePayment: null, isOffered: false },
  ])('in $browser, shows "or" and a button: $isOffered', async ({ canMakePayment, isOffered }) => {
    const mountButton = vi.fn();
    const DigitalWallet = vi.fn(function () {
      return { initialize: async () => undefined, canMakePayment, mountButton };
    });
    vi.stubGlobal('OloPay', { DigitalWallet });
    vi.spyOn(TestBed.inject(TemplateService), 'loadScript').mockResolvedValue(true);
    await fillBag(bacon);
    const checkout = await openScreen(CustomCheckoutComponent);

    await vi.waitFor(() => expect(mountButton).toHaveBeenCalled());
    await checkout.fixture.whenStable();

    expect(!!checkout.element.querySelector('.form__separator')).toBe(isOffered);
    expect(!!checkout.find('Buy with your wallet')).toBe(isOffered);
  });

  it('if the delivery instructions are rejected, shows why at their field', async () => {
    await signInDana();
    await fillBag(bacon);
    await flows.actions.setDispatchAddress(
      new DeliveryAddress({ streetaddress: '12 Tailor St', city: 'Quillhaven', zipcode: '60991' }),
    );
    const checkout = await openScreen(CustomCheckoutComponent);
    await vi.waitFor(() => expect(checkout.text()).toContain('ending in'));
    await checkout.fill('Delivery Instructions', 'Ring twice');
    flows.refuse('PUT /olo/baskets/*/dispatchaddress', 400, { message: 'No ringing.' });

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(document.activeElement?.id).toBe('specialInstructions'));
    expect(checkout.element.querySelector('app-delivery-instructions')!.textContent).toContain(
      'No ringing.',
    );

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('wrong delivery instructions stop no order at a restaurant without this field', async () => {
    const home = new DeliveryAddress({
      streetaddress: '12 Tailor St',
      city: 'Quillhaven',
      zipcode: '60991',
    });
    const checkout = await openWithCard(frenchToast, frenchToast);
    await flows.actions.setDispatchAddress(home);
    await checkout.fixture.whenStable();
    await checkout.fill('Delivery Instructions', 'Leave it <here>');
    const wallet = checkout.element.querySelector('app-web-wallet')!.parentElement!;
    expect(wallet.inert).toBe(true);

    await flows.actions.transferBasket(new Restaurant({ id: 7002 }));
    await flows.actions.setDeliveryAddress(home);
    await checkout.fixture.whenStable();
    expect(checkout.find('Delivery Instructions')).toBeUndefined();
    expect(wallet.inert).toBe(false);

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    const { deliveryaddress } = flows.state.lastSessionOrder!.basket!;
    expect(deliveryaddress?.specialinstructions).toBeFalsy();
  });

  it("converts a member's name for the order, like a typed one", async () => {
    await signInDana();
    const names = { firstname: 'Analía', lastname: 'O’Neil' };
    const user = new User({ ...flows.state.authentication, ...names });
    TestBed.inject(StoreHandle).dispatch(authenticate(user));
    await fillBag(bacon);
    const checkout = await openScreen(CustomCheckoutComponent);
    await vi.waitFor(() => expect(checkout.text()).toContain("Analia O'Neil"));

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(flows.state.lastSessionOrder?.paymentData).toMatchObject({
      firstname: 'Analia',
      lastname: "O'Neil",
    });
  });

  it('editing the contact details shows the new ones', async () => {
    const checkout = await openWithCard();
    await checkout.press('Edit');
    await vi.waitFor(() => expect(checkout.text()).toContain('(217) 555-0199'));
  });

  it("a member's other phone number stays for this bag, with the account's new name", async () => {
    const checkout = await openWithCard();
    await checkout.press('Edit');
    await vi.waitFor(() => expect(checkout.text()).toContain('(217) 555-0199'));
    await checkout.leave();
    const { authentication } = flows.state;
    const renamed = new User({ ...authentication!, firstname: 'Diana' });
    TestBed.inject(StoreHandle).dispatch(authenticate(renamed));

    await checkout.comeBack();

    await vi.waitFor(() => expect(checkout.text()).toContain('Diana'));
    expect(checkout.text()).toContain('(217) 555-0199');
  });

  it("a member's other phone number stays for this bag, but not for the next one", async () => {
    const checkout = await openWithCard();
    await checkout.press('Edit');
    await vi.waitFor(() => expect(checkout.text()).toContain('(217) 555-0199'));
    flows.refuse(submission, 400, { message: 'Your card was declined.' });
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(questions).toHaveLength(1));
    checkout.fixture.destroy();

    const reloaded = await openScreen(CustomCheckoutComponent);
    await vi.waitFor(() => expect(reloaded.text()).toContain('(217) 555-0199'));
    reloaded.fixture.destroy();

    flows.actions.clearBasket();
    await fillBag(bacon);
    const next = await openScreen(CustomCheckoutComponent);
    await vi.waitFor(() => expect(next.text()).toContain('(217) 555-0143'));
  });

  it('signing out clears contact and card, even if a response arrives later', async () => {
    const checkout = await openWithCard();
    await checkout.fill('Zip', '60991');
    flows.delay('GET /olo/users/contactdetails', 300);
    await checkout.press('Edit');
    await vi.waitFor(() => expect(checkout.text()).toContain('(217) 555-0199'));
    await TestBed.inject(AccountService).signOut();
    await vi.waitFor(() => expect(checkout.find('First Name')).toBeDefined());
    const names = ['First Name', 'Last Name', 'Email', 'Phone'];
    const told = names.map((name) => checkout.find<HTMLLabelElement>(name)?.control);
    expect(told).toMatchObject(names.map(() => ({ value: '' })));
    await vi.waitFor(() => expect(checkout.find('Zip')).toMatchObject({ value: '' }));
  });

  it('a rejection is shown until the guest chooses another payment method, which works', async () => {
    const checkout = await openWithCard();
    flows.refuse(submission, 400, { message: 'Your card was declined.' });

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(questions).toHaveLength(1));
    expect(questions).toMatchObject([{ description: 'Your card was declined.' }]);
    expect(checkout.text()).toContain('Your card was declined.');
    await checkout.press('Gift Card (ending in 4411)');
    expect(checkout.text()).not.toContain('Your card was declined.');

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('a second tap sends nothing until the guest has closed the rejection', async () => {
    const checkout = await openWithCard();
    let close!: (answer: boolean) => void;
    const read = new Promise<boolean>((resolve) => (close = resolve));
    const ask = vi.spyOn(TestBed.inject(OverlayService), 'confirm').mockReturnValue(read);
    flows.refuse(submission, 400, { message: 'Your card was declined.' });

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
    const { submit } = checkout.fixture.componentInstance as unknown as { submit(): Promise<void> };
    const requests = await flows.requestsOf(submit.call(checkout.fixture.componentInstance));
    expect(requests).toEqual([]);

    close(true);
    await vi.waitFor(() => expect(checkout.text()).toContain('Your card was declined.'));
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(ask).toHaveBeenCalledOnce();
  });

  it('if a product sells out during payment, asks whether to order without it', async () => {
    const checkout = await openWithCard(frenchToast);
    flows.sellOut(1701);
    const show = vi.mocked(TestBed.inject(OverlayService).show).mockResolvedValue(true as never);

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(flows.state.basket?.products).toHaveLength(1));
    expect(show.mock.calls.map(([, inputs]) => inputs)).toMatchObject([
      { invalids: [{ name: 'Bacon' }] },
    ]);
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(questions).toEqual([]);
  });

  it('if the chosen time is too soon, asks for another one', async () => {
    const checkout = await openWithCard();
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(15, 'minute'));
    flows.setTime(breakfast + 10 * 60_000);

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(opened).toMatchObject([{ hideHandOffSelection: true }]));
    expect(questions).toMatchObject([{ description: expect.stringContaining('a later time') }]);
  });

  it('if a gift card was spent elsewhere, shows its balance and accepts another payment method', async () => {
    const checkout = await openWithCard();
    await checkout.press('Gift Card (ending in 4411)');
    const message = 'There is not enough money on the gift card.';
    flows.refuse(submission, 400, { message });
    flows.answer('GET /olo/baskets/*/billingschemes', { billingschemes: [] });

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(checkout.text()).toContain('Gift card has been fully redeemed'));
    await vi.waitFor(() => expect(checkout.text()).toContain(message));

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('after a rejection, removes a saved card that was deleted on another device', async () => {
    const checkout = await openWithCard();
    const { authentication } = flows.state;
    await flows.actions.getUserBillingAccounts();
    const card = flows.state.billingAccounts!.find(({ cardsuffix }) => cardsuffix === '1234')!;
    await TestBed.inject(OloOrderingService).deleteBillingAccount(authentication!, card);

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(checkout.text()).not.toContain('ending in 1234'));
    expect(questions).toMatchObject([{ description: 'This card is not saved any more.' }]);
    expect(checkout.text()).toContain('Choose how to pay');
  });

  it.each([
    {
      way: 'Apple Pay',
      answer: [{ paymentMethod: { displayName: 'Visa 1234', network: 'Visa' } }, { zip: '60991' }],
      sent: {
        billingmethod: 'digitalwallet',
        billingschemeid: 14,
        cardnumber: btoa('{"paymentMethod":{"displayName":"Visa 1234","network":"Visa"}}'),
        digitalwallet: { cardtype: 'Visa', cardlastfour: '1234' },
        zip: '60991',
      },
    },
    {
      way: 'Prepaid',
      answer: [{ transactionId: 't-1', description: 'Campus Meal Plan' }],
      sent: {
        billingmethod: 'prepaid',
        prepaiddescription: 'Campus Meal Plan',
        prepaidtransactionid: 't-1',
      },
    },
  ])('after $way has taken the money, places the order', async (by) => {
    const ask = vi.fn().mockRejectedValueOnce({ type: 'cancel' });
    ask.mockImplementation(async (_basket, _line, pay) => pay(...by.answer));
    const applePay = TestBed.inject(ApplePayService);
    vi.spyOn(applePay, 'isAvailableForWEB').mockReturnValue(true);
    vi.spyOn(applePay, 'checkout').mockImplementation(ask);
    offerPrepaid(ask);
    const ordering = TestBed.inject(OloOrderingService);
    const payments = [vi.spyOn(ordering, 'makeBasketPayment'), vi.spyOn(ordering, 'submitBasket')];
    const checkout = await openWithCard();

    const chosen = () =>
      checkout.element.querySelector('[name=payment]:checked')?.closest('label')?.textContent;

    await checkout.press(by.way);
    expect(chosen()).toContain(by.way);
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(chosen()).toContain('ending in 1234'));
    await checkout.press(by.way);
    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(questions).toEqual([]);
    expect(payments.flatMap(({ mock }) => mock.calls)).toMatchObject([[{}, by.sent]]);
  });

  it("a brand's prepaid provider starts before its scripts and can offer Google Pay", async () => {
    const steps: string[] = [];
    class MealPlan extends PrepaidProvider {
      private wallet?: string;

      override isAvailable = () => true;

      override async initialize(): Promise<void> {
        await new Promise((resolve) => setTimeout(resolve, 50));
        steps.push('initialized');
      }

      override triggerPrepaid(wallet: string): void {
        this.wallet = wallet;
      }

      override async checkout(...[, , pay]: Parameters<PrepaidProvider['checkout']>) {
        await pay({ transactionId: 't-1', description: this.wallet });
      }
    }
    class GooglePayButton extends GooglePayProvider {
      override setUpGooglePay([holder]: HTMLElement[], onClick: () => void): void {
        const button = Object.assign(document.createElement('button'), { textContent: 'G Pay' });
        button.addEventListener('click', onClick);
        holder?.append(button);
      }
    }
    TestBed.configureTestingModule({
      providers: [
        { provide: PrepaidProvider, useValue: new MealPlan() },
        { provide: GooglePayProvider, useValue: new GooglePayButton() },
      ],
    });
    Object.assign(TestBed.inject(ENVIRONMENT), { prepaidProvider: { scripts: ['meal-plan.js'] } });
    vi.spyOn(TestBed.inject(TemplateService), 'loadScript').mockImplementation(async (address) => {
      if (address === 'meal-plan.js') steps.push(address);
      return true;
    });
    const pay = vi.spyOn(TestBed.inject(OloOrderingService), 'submitBasket');
    const checkout = await openWithCard();

    await checkout.press('Prepaid');
    await checkout.press('G Pay');
    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(steps).toEqual(['initialized', 'meal-plan.js']);
    expect(pay.mock.calls).toMatchObject([[{}, { prepaiddescription: 'Google Pay' }]]);
  });

  it('if the scripts of a prepaid provider fail to load, says so; the next tap tries again', async () => {
    const alert = vi.spyOn(TestBed.inject(OverlayService), 'alertFailure').mockResolvedValue();
    offerPrepaid((_basket, _method, pay) => pay({ transactionId: 't-1' }));
    Object.assign(TestBed.inject(ENVIRONMENT), { prepaidProvider: { scripts: ['meal-plan.js'] } });
    const load = vi.spyOn(TestBed.inject(TemplateService), 'loadScript').mockResolvedValue(false);
    const checkout = await openWithCard();

    await checkout.press('Prepaid');
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());

    load.mockResolvedValue(true);
    await checkout.press('Prepaid');
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  function offerPrepaid(checkout: PrepaidProvider['checkout']): void {
    Object.assign(TestBed.inject(ENVIRONMENT), { prepaidProvider: { scripts: [] } });
    const provider = TestBed.inject(PrepaidProvider);
    vi.spyOn(provider, 'isAvailable').mockReturnValue(true);
    vi.spyOn(provider, 'checkout').mockImplementation(checkout);
  }

  it.each([
    {
      trouble: 'the price has changed',
      happen: () =>
        TestBed.inject(OloOrderingService).addToBasket(flows.state.basket!, [
          { productid: bacon, quantity: 1 },
        ]),
    },
    {
      trouble: 'the restaurant does not answer',
      happen: async () => flows.refuse('POST /olo/baskets/*/validate', 500),
    },
  ])('if $trouble, no prepaid provider takes money', async ({ happen }) => {
    const alert = vi.spyOn(TestBed.inject(OverlayService), 'alertFailure').mockResolvedValue();
    const pay = vi.fn(async () => undefined);
    offerPrepaid(pay);
    const checkout = await openWithCard();
    await checkout.press('Prepaid');
    await happen();

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
    expect(pay).not.toHaveBeenCalled();
  });

  it('if another tab changed the bag, says what changed; the next tap places the order', async () => {
    const checkout = await openWithCard();
    await TestBed.inject(OloOrderingService).addToBasket(flows.state.basket!, [
      { productid: bacon, quantity: 1 },
    ]);

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(questions).toHaveLength(1));
    expect(questions).toMatchObject([{ description: expect.stringContaining('items, total') }]);

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('a change between pointer down and click is shown before the order is placed', async () => {
    const news = vi.spyOn(TestBed.inject(OverlayService), 'alertFailure').mockResolvedValue();
    const checkout = await openWithCard();
    checkout.find('Place Order')!.dispatchEvent(new Event('pointerdown'));
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).hour(12));

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(news).toHaveBeenCalledOnce());

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('a tap during a retry waits for the payment methods', async () => {
    await signInDana();
    await fillBag(bacon);
    flows.refuse('GET /olo/baskets/*/billingschemes', 503);
    const checkout = await openScreen(CustomCheckoutComponent);
    flows.delay('GET /olo/baskets/*/billingschemes', 500);
    checkout.find('Try again')!.click();

    checkout.find('Place Order')!.click();
    expect(checkout.text()).not.toContain('ending in');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(questions).toEqual([]);
  });

  it('while looking for an order whose response was lost, disables the button', async () => {
    await fillBag(bacon);
    TestBed.inject(PendingPayment).save();
    flows.delay('GET /olo/baskets/*', 500);
    const checkout = new Screen(TestBed.createComponent(CustomCheckoutComponent));
    void checkout.comeBack();

    await vi.waitFor(() => expect(checkout.find('Place Order')).toMatchObject({ disabled: true }));
    await vi.waitFor(() => expect(checkout.find('Place Order')).toMatchObject({ disabled: false }));
  });

  it('a press that ends on another element is ignored', async () => {
    const checkout = await openWithCard();
    checkout.find('Place Order')!.dispatchEvent(new Event('pointerdown'));
    await checkout.press('Change Order Time');
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).hour(12));

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('errors about empty fields do not count as input', async () => {
    await fillBag(bacon);
    const checkout = await openScreen(CustomCheckoutComponent);
    await checkout.press('Place Order');

    await vi.waitFor(() => expect(checkout.text()).toContain('Email is required'));
    expect(checkout.fixture.componentInstance.hasUnsavedInput).toBe(false);
  });

  it('another payment method counts as input', async () => {
    const checkout = await openWithCard();
    expect(checkout.fixture.componentInstance.hasUnsavedInput).toBe(false);
    await checkout.press('Gift Card (ending in 4411)');
    expect(checkout.fixture.componentInstance.hasUnsavedInput).toBe(true);
  });

  it("focusing a provider's card field counts as input", async () => {
    await fillBag(bacon);
    const checkout = await openScreen(CustomCheckoutComponent);
    const { componentInstance: page } = checkout.fixture;
    const place = await vi.waitFor(() => {
      const found = checkout.element.querySelector('.theirs');
      expect(found).toBeTruthy();
      return found!;
    });
    expect(page.hasUnsavedInput).toBe(false);

    const frame = place.appendChild(document.createElement('input'));
    frame.focus();
    dispatchEvent(new Event('blur'));

    expect(page.hasUnsavedInput).toBe(true);
  });

  it('keeps what the guest has chosen if they only leave the page for a while', async () => {
    await fillBag(bacon);
    const checkout = await openScreen(CustomCheckoutComponent);
    const isChecked = (name: string) =>
      checkout.find<HTMLLabelElement>(name)?.control?.matches(':checked');
    const comeBack = async () => {
      await checkout.leave();
      await checkout.comeBack();
      await waitForRequests();
    };
    await checkout.press('Sign me up');
    await comeBack();
    expect(isChecked('Sign me up')).toBe(false);

    await signInDana();
    await vi.waitFor(() => expect(isChecked('Credit (ending in 1234)')).toBe(true));
    await checkout.press('Gift Card (ending in 4411)');
    await comeBack();
    expect(isChecked('Gift Card (ending in 4411)')).toBe(true);
  });

  it('if the payment method changed during loading, asks before charging it', async () => {
    const checkout = await openWithCard();
    await checkout.press('Gift Card (ending in 4411)');
    await checkout.leave();
    // The gift card has been spent on another device.
    const ordering = TestBed.inject(OloOrderingService);
    const schemes = await ordering.getBillingSchemes(flows.state.basket!, true);
    vi.spyOn(ordering, 'getBillingSchemes').mockImplementationOnce(async () => {
      await new Promise((resolve) => setTimeout(resolve, 300));
      return schemes.filter(({ type }) => type !== PaymentType.GiftCard);
    });
    void checkout.comeBack();
    await vi.waitFor(() =>
      expect(checkout.element.querySelector('ul[aria-busy=true]')).toBeTruthy(),
    );

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(questions).toHaveLength(1));
    expect(questions).toMatchObject([{ description: expect.stringContaining('How you pay') }]);

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it('if another tab moves the bag, names the new restaurant', async () => {
    await openWithCard();
    const foundryRow = new Restaurant({ id: 7002 });
    await TestBed.inject(OloOrderingService).transfer(flows.state.basket!, foundryRow);

    await flows.actions.getBasket(true);

    await vi.waitFor(() => expect(questions).toHaveLength(1));
    expect(questions).toMatchObject([{ description: 'Your bag is at Foundry Row now.' }]);
  });

  it.each([
    {
      event: 'the last product is removed',
      happen: () => flows.actions.deleteFromBasket(flows.state.basket!.products[0]!),
    },
    {
      event: 'the host of a group order logs out',
      happen: async () => {
        await TestBed.inject(GroupOrdering).start();
        await TestBed.inject(AccountService).signOut();
      },
    },
    {
      event: 'the bag expires',
      happen: () => TestBed.inject(BasketActions).clearExpiredBasket(),
      to: '/',
    },
  ])('closes when $event', async ({ happen, to = '/order/my-bag' }) => {
    await TestBed.inject(Router).navigateByUrl('/order/checkout');
    await openWithCard();
    await happen();
    await vi.waitFor(() => expect(address()).toBe(to));
  });

  it('when the browser restores the page, locks the group order again', async () => {
    await signInDana();
    await fillBag(bacon);
    const friends = TestBed.inject(GroupOrdering);
    await friends.start();
    await openScreen(CustomCheckoutComponent);
    const lock = vi.spyOn(friends, 'setLocked');

    dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));

    await vi.waitFor(() => expect(lock).toHaveBeenCalledWith(true));
  });

  /** Places the order, but its response is lost. */
  async function payUnheard() {
    const basket = flows.state.basket!;
    const payment = new PaymentData({
      firstname: 'Eva',
      lastname: 'Lee',
      emailaddress: 'eva@example.com',
      contactnumber: '(217) 555-0166',
      billingaccounts: [{ billingmethod: 'cash', amount: basket.total }],
    });
    await TestBed.inject(OloOrderingService).multiplePayments(basket, payment);
    TestBed.inject(PendingPayment).save();
  }

  it('a payment without a response stays unanswered until its order is found', async () => {
    const checkout = await openWithCard();
    const ordering = TestBed.inject(OloOrderingService);
    const pay = vi.spyOn(ordering, 'multiplePayments');
    pay.mockRejectedValueOnce(new HttpErrorResponse({ status: 0 }));
    const title = 'Order.Checkout.no_answer_title';

    await checkout.press('Place Order');
    await vi.waitFor(() => expect(questions).toHaveLength(1));
    expect(questions[0]).toMatchObject({ title, description: expect.stringMatching(/^We don/) });

    flows.refuse(submission, 400, { message: 'This order is being processed.' });
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(questions).toHaveLength(2));
    const description = expect.stringMatching(/^This order is being processed\. We don/);
    expect(questions[1]).toMatchObject({ title, description });

    // The bank has accepted the first payment.
    await ordering.multiplePayments(...pay.mock.calls[0]!);
    await checkout.press('Place Order');
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(questions).toHaveLength(2);
  });

  it('an order that was paid during a reload is reported to analytics once', async () => {
    await fillBag(bacon);
    await payUnheard();
    const purchases: unknown[] = [];
    TestBed.inject(EventStateSelectors).checkout.subscribe(
      (event) =>
        event && purchases.push(event.products?.map(({ basketProduct }) => basketProduct?.name)),
    );

    await openScreen(CustomCheckoutComponent);

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(purchases).toEqual([['Bacon']]);
  });

  it('when the connection is back, reloads payment methods and finds the submitted order', async () => {
    await fillBag(bacon);
    flows.refuse('GET /olo/baskets/*/billingschemes', 503);
    const checkout = await openScreen(CustomCheckoutComponent);
    await vi.waitFor(() => expect(checkout.find('Try again')).toBeTruthy());
    window.dispatchEvent(new Event('online'));
    await vi.waitFor(() => expect(checkout.find('Try again')).toBeFalsy());

    await payUnheard();
    window.dispatchEvent(new Event('online'));
    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
  });

  it("if the confirmation can't load, says that the order is placed", async () => {
    const checkout = await openWithCard();
    const loadChildren = vi.fn(async () => [{ path: '', children: [] }]);
    loadChildren.mockRejectedValueOnce(new TypeError('Failed to fetch'));
    TestBed.inject(Router).resetConfig([{ path: 'order/confirmation', loadChildren }]);

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(questions).toMatchObject([{ title: 'Order.thanks_for_ordering' }]);
  });

  it("if a kiosk can't load the confirmation, thanks the guest and ends the visit", async () => {
    Object.assign(TestBed.inject(ENVIRONMENT), { isKiosk: true });
    const end = vi.spyOn(TestBed.inject(KioskVisit), 'end').mockResolvedValue();
    const checkout = await openWithCard();
    const loadChildren = () => Promise.reject(new TypeError('Failed to fetch'));
    TestBed.inject(Router).resetConfig([{ path: 'order/confirmation', loadChildren }]);

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(end).toHaveBeenCalled());
    expect(questions).toMatchObject([{ title: 'Order.thanks_for_ordering' }]);
  });

  it('errors after the order are not shown as a failed order', async () => {
    const checkout = await openWithCard();
    for (const call of ['GET /profiles', 'POST /olo/baskets/create', 'GET /olo/users/*']) {
      flows.refuse(call, 500);
    }

    await checkout.press('Place Order');

    await vi.waitFor(() => expect(address()).toBe('/order/confirmation'));
    expect(flows.state.basket).toBeUndefined();
    expect(questions).toEqual([]);
  });
});
