/* global document, window */

// Fake of the payment library that turns a card or a wallet into a payment method.
(() => {
  const { href } = new URL(document.currentScript.src);
  // Keyed by the first digit of the card number.
  const brands = { 3: 'Amex', 4: 'Visa', 5: 'Mastercard', 6: 'Discover' };

  class CardElements {
    async create({ cardElementOptions, placeholders }) {
      const { drawField } = await import(new URL('card-field.js', href).href);
      const { fontSize, color } = cardElementOptions?.style?.base ?? {};
      const draw = (name, label, autocomplete) =>
        drawField(document.querySelector(`[data-olo-pay-card-${name}]`), {
          label,
          style: `font-size: ${fontSize}; color: ${color}`,
          autocomplete,
          height: '1.5em',
        });
      // The fields are drawn one after another and kept for `createPaymentMethod`, which therefore
      // needs `create` to have finished.
      this.number = await draw('number', placeholders?.number ?? 'Card Number', 'cc-number');
      this.expiry = await draw('expiry', placeholders?.expiry ?? 'MM/YY', 'cc-exp');
      this.cvv = await draw('cvv', placeholders?.cvv ?? 'CVV', 'cc-csc');
    }

    /**
     * Reports the first problem as a returned `error` object and does not throw. Spaces and dashes
     * in the number are dropped before its length of 13 to 19 digits is checked. The expiry
     * "05/27" or "0527" becomes month 5 and year 2027.
     */
    async createPaymentMethod() {
      const number = this.number.value.replace(/\D/g, '');
      const [, month, year] = /^(\d\d)\D*(\d\d)$/.exec(this.expiry.value.trim()) ?? [];
      // The first digit must be 3 to 6, which are the digits that `brands` knows.
      if (!/^[3-6]\d{12,18}$/.test(number)) return fault('Your card number is invalid.');
      if (!month) return fault("Your card's expiration date is incomplete.");
      if (!/^\d{3,4}$/.test(this.cvv.value)) return fault('Your CVV is incomplete.');
      return { paymentMethod: paymentMethod(number, Number(month), 2000 + Number(year)) };
    }
  }

  class DigitalWallet {
    async initialize() {
      this.canMakePayment = { applePay: true };
    }

    mountButton(pay) {
      const button = document.createElement('button');
      Object.assign(button, { type: 'button', textContent: 'Buy with the wallet' });
      button.style.cssText =
        'width: 100%; height: 56px; border: 0; border-radius: 30px; background: #000; color: #fff';
      // Each click pays with the same made-up Visa card ending in 1234. Its expiry year is counted
      // from the current one, so it does not run out.
      button.onclick = () =>
        pay({
          ...paymentMethod('4111111111111234', 5, new Date().getFullYear() + 2),
          billing_details: { address: { postal_code: '60991' } },
        });
      document.querySelector('[data-olo-pay-payment-button]')?.replaceChildren(button);
    }

    completePaymentEvent() {}
  }

  // Passes on only the brand and the last four digits, not the full number. The id comes from the
  // clock in milliseconds.
  function paymentMethod(number, exp_month, exp_year) {
    const card = { brand: brands[number[0]], last4: number.slice(-4), exp_month, exp_year };
    return { object: 'payment_method', id: `pm-${Date.now()}`, card };
  }

  function fault(message) {
    return { error: { message } };
  }

  window.OloPay = { CardElements, DigitalWallet };
})();
