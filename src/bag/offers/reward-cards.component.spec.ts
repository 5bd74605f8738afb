import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { CustomBagComponent } from '../bag/custom-bag.component';

describe('loyalty rewards', () => {
  const flows = setUpLocalPlatform();
  let alertFailure: FakeOverlays['alertFailure'];
  const rewards = () => flows.state.basket?.appliedrewards?.map(({ label }) => label);

  beforeEach(async () => {
    ({ alertFailure } = setUpOverlays());
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    await signInDana();
    await fillBag(bacon, bacon);
  });
  afterEach(() => vi.unstubAllGlobals());

  const openBag = (settings = {}) => {
    Object.assign(TestBed.inject(ENVIRONMENT), { loyaltyProvider: 'PUNCHH', ...settings });
    return openScreen(CustomBagComponent);
  };

  it('replace each other and exclude promo codes', async () => {
    const bag = await openBag();
    expect(bag.text()).toContain('Exp. 12/31/26');
    await bag.press('Apply $3 off');
    await vi.waitFor(() => expect(rewards()).toEqual(['$3 off']));
    expect(TestBed.inject(StoreHandle).getValue().eventState.discountAdded).toMatchObject({
      discount_event: 'reward_applied',
      discount_amount: 3,
    });
    expect(bag.find('Offer or Promo Code')).toBeUndefined();

    await bag.press('Apply $1 off');
    await vi.waitFor(() => expect(rewards()).toEqual(['$1 off']));
    await bag.press('Remove $1 off');
    await vi.waitFor(() => expect(rewards()).toEqual([]));
  });

  it('can be combined if the brand allows it', async () => {
    const bag = await openBag({ canStackRewards: true });
    await bag.press('Apply $3 off');
    await bag.press('Apply $1 off');
    await vi.waitFor(() => expect(rewards()).toEqual(['$3 off', '$1 off']));

    const selectors = bag.element.querySelectorAll(
      'app-discount-card app-custom-quantity-selector',
    );
    selectors[1]!.querySelectorAll('button')[1]!.click();
    await vi.waitFor(() => expect(rewards()).toEqual(['$3 off', '$1 off', '$1 off']));
  });

  it('are removed again if they break a rule, and those that they replaced return', async () => {
    const bag = await openBag();
    const message = 'One reward needs a coffee.';
    flows.refuse('POST /olo/baskets/*/validate', 400, { message });
    await bag.press('Apply $3 off');
    await vi.waitFor(() => expect(alertFailure).toHaveBeenCalledOnce());
    expect(rewards()).toEqual([]);

    await bag.press('Apply $1 off');
    await vi.waitFor(() => expect(rewards()).toEqual(['$1 off']));
    flows.refuse('PUT /olo/baskets/*/loyaltyrewards/byref', 400, { message });
    await bag.press('Apply $3 off');
    await vi.waitFor(() => expect(alertFailure).toHaveBeenCalledTimes(2));
    expect(rewards()).toEqual(['$1 off']);
  });
});
