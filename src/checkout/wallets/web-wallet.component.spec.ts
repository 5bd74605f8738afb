/*
 * Checks that the browser's wallet draws a new sheet only when the bag's content changes, and that
 * each sheet reports the bag for which it was drawn. A fake `DigitalWallet` records the total, the
 * labels and the confirming callback of each mounted button, so the test can still confirm an old
 * sheet after a new one has been drawn.
 */
import { TestBed } from '@angular/core/testing';
import { TemplateService } from '../../api/scripts/template.service';
import { setUpApi } from '../../api/testing/set-up-api';
import { Basket } from '../../core/basket/basket';
import { openScreen } from '../../shared/testing/open-screen';
import type { WalletPayment } from './wallet-payment';
import { WebWalletComponent } from './web-wallet.component';

const card = { brand: 'Visa', last4: '1234', exp_month: 5, exp_year: 2029 };
const method = { id: 'pm-1', card, billing_details: { address: { postal_code: '60991' } } };
const aBasket = (total: number, tip = 0) =>
  new Basket({ id: 'b1', subtotal: 10, salestax: 1, tip, discount: 0, total });

describe("the browser's wallet", () => {
  afterEach(() => vi.unstubAllGlobals());

  it('when the bag changes under the open sheet, reports the bag that the guest agreed to', async () => {
    const sheets: { total: number; items: string[]; agree: (method?: object) => void }[] = [];
    class DigitalWallet {
      canMakePayment = { applePay: true };
      private options?: { total: { amount: number }; displayItems: { label: string }[] };
      async initialize({ options }: { options: NonNullable<DigitalWallet['options']> }) {
        this.options = options;
      }
      mountButton(agree: () => void) {
        // Relies on `initialize` having run before, as that is where the options are kept.
        const { total, displayItems } = this.options!;
        sheets.push({ total: total.amount, items: displayItems.map(({ label }) => label), agree });
      }
      completePaymentEvent() {}
    }
    vi.stubGlobal('OloPay', { DigitalWallet });
    setUpApi({});
    vi.spyOn(TestBed.inject(TemplateService), 'loadScript').mockResolvedValue(true);

    const payments: WalletPayment[] = [];
    const pay = (payment: WalletPayment) => payments.push(payment);
    const screen = await openScreen(WebWalletComponent, { basket: aBasket(11), pay });
    await vi.waitFor(() => expect(sheets).toHaveLength(1));
    // A refresh returns the same bag.
    await screen.fixture.whenStable();
    // Only the second of these bags differs from the one before it. The others are new objects
    // with the same content, so two sheets are expected in all.
    for (const basket of [aBasket(11), aBasket(13.3, 2.3), aBasket(13.3, 2.3)]) {
      screen.fixture.componentRef.setInput('basket', basket);
      await screen.fixture.whenStable();
    }
    await vi.waitFor(() => expect(sheets).toHaveLength(2));
    const [old, now] = sheets;
    expect(now).toMatchObject({ total: 1330, items: ['Subtotal', 'Tax', 'Tip'] });

    // Confirming without a payment method must not report a payment.
    now!.agree();
    expect(payments).toEqual([]);

    // The old sheet still reports 11, although the input has long been 13.3.
    old!.agree(method);
    now!.agree(method);
    const paid = { wallet: 'Apple Pay', card: { token: 'pm-1', zip: '60991' } };
    expect(payments).toMatchObject([
      { basket: { total: 11 }, ...paid },
      { basket: { total: 13.3 }, ...paid },
    ]);
  });
});
