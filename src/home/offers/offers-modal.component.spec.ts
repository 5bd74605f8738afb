import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { Offer } from '../../bag/offer';
import { OffersService } from '../../bag/offers.service';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { openScreen } from '../../shared/testing/open-screen';
import { OffersModalComponent } from './offers-modal.component';

describe('the modal of an offer', () => {
  const flows = setUpLocalPlatform();
  const close = vi.fn();
  const code = () => flows.state.basket?.coupon?.couponcode;

  beforeEach(async () => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }])],
    });
    await signInDana();
  });

  it('replaces the bag’s coupon with the offer, and removes the offer again', async () => {
    await fillBag(bacon);
    await flows.actions.applyCoupon('TENPERCENT');
    const offers = await TestBed.inject(OffersService).getOffers();
    const offer = offers.find(({ credential_identifier: id }) => id === 'JUICE-DANA')!;
    const screen = await openScreen(OffersModalComponent, { offer, close });
    const juice = 70011811;
    await fillBag(juice);

    await screen.press('Apply offer to Online Order');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/menu'));
    expect([code(), close.mock.calls.length]).toEqual(['JUICE-DANA', 1]);

    await screen.press('Apply offer to Online Order');
    await vi.waitFor(() => expect(code()).toBeUndefined());
    expect(close).toHaveBeenCalledOnce();
  });

  it('names the offer that it replaces', async () => {
    await fillBag(bacon, 70011811);
    const offersService = TestBed.inject(OffersService);
    const offers = await offersService.getOffers();
    for (const id of ['JUICE-DANA', 'THREE-DANA']) {
      const offer = offers.find(({ credential_identifier }) => credential_identifier === id)!;
      expect(await offersService.applyOffer(offer)).toBe(true);
    }

    expect(flows.state.alertContent?.description).toEqual([
      'Free Juice no longer applies to your bag.',
    ]);
  });

  it('reports the removal of an offer that was applied before a restart', async () => {
    await fillBag(bacon, 70011811);
    await flows.actions.applyCoupon('JUICE-DANA');
    const offersService = TestBed.inject(OffersService);
    await offersService.getOffers();

    await offersService.removeOffer();

    expect(TestBed.inject(StoreHandle).getValue().localAppState.trackingEvent).toMatchObject({
      details: { discount_event: 'offer_removed', discount_name: 'Free Juice' },
    });
  });

  it('does not let invited guests apply offers to a group order', async () => {
    await fillBag(bacon);
    const groupOrder = aGroupOrder({ basket: flows.state.basket });
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));

    const offer = new Offer({ offer_short_name: 'Free Juice' });
    const screen = await openScreen(OffersModalComponent, { offer, close });

    expect(screen.text()).toContain('up to the host');
    expect(screen.find('Apply offer')).toBeUndefined();
  });

  it.each([
    { status: 400, says: 'Add the required items' },
    { status: 500, says: 'Please try again' },
  ])('shows why an offer could not be applied after status $status', async ({ status, says }) => {
    await fillBag(bacon);
    const ask = vi.spyOn(TestBed.inject(OverlayService), 'confirm').mockResolvedValue(false);
    flows.refuse('PUT /olo/baskets/*/coupon', status);
    // After a 500, the app sends it a second time.
    flows.refuse('PUT /olo/baskets/*/coupon', status);

    const offer = new Offer({ credential_identifier: 'JUICE-DANA' });
    expect(await TestBed.inject(OffersService).applyOffer(offer)).toBe(false);

    const description = expect.stringContaining(says) as string;
    expect(ask).toHaveBeenCalledWith(expect.objectContaining({ description }));
  });

  it.each([
    { expires_at: '2026-03-10T15:00:00Z', hours: 2 },
    { expires_at: '2026-03-10', hours: 24 },
    { expires_at: '2026-03-10T00:00:00', hours: 24 },
  ])('has no buttons once the offer has ended: $expires_at', async ({ expires_at, hours }) => {
    const offer = new Offer({ offer_short_name: 'Free Juice', expires_at });
    const screen = await openScreen(OffersModalComponent, { offer, close, isMobile: true });
    expect(screen.find('Apply offer in-restaurant')).toBeDefined();

    flows.setTime(breakfast + hours * 3_600_000);
    const later = await openScreen(OffersModalComponent, { offer, close, isMobile: true });
    expect(later.text()).toContain('This offer has ended.');
    expect(later.find('Apply offer')).toBeUndefined();
  });

  it('removes external markup, and without a bag starts an order', async () => {
    const offer = new Offer({
      offer_short_name: 'Free Juice',
      expires_at: '2026-03-31',
      offer_description:
        '<b onclick="steal()">Free</b> <a href="https://x.test">juice</a><script>x</script>',
    });
    const screen = await openScreen(OffersModalComponent, { offer, close });
    expect(screen.element.innerHTML).toContain('<b>Free</b> juice</p>');

    await screen.press('Start an Online Order');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order'));
    expect(close).toHaveBeenCalledOnce();
  });
});
