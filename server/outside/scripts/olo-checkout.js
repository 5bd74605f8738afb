/* global document, window */

// Fake of the card-entry frame that submits the whole order itself.
(() => {
  // `currentScript` is set only while the script first runs, so its address is read here and kept
  // for the asynchronous methods.
  const { origin, href } = new URL(document.currentScript.src);

  class CheckoutFrame {
    constructor({ cardElement, cvvElement }) {
      this.elements = { card: cardElement, cvv: cvvElement };
      this.handlers = {};
      this.isReady = false;
    }

    async initialize({ styles = {}, cardNumber, cvv }) {
      const { drawField } = await import(new URL('card-field.js', href).href);
      this.card = await drawField(document.getElementById(this.elements.card), {
        label: cardNumber?.placeholder ?? 'Card Number',
        style: styles.cardNumber,
        autocomplete: 'cc-number',
      });
      this.cvv = await drawField(document.getElementById(this.elements.cvv), {
        label: cvv?.placeholder ?? 'CVV',
        style: styles.cvv,
        autocomplete: 'cc-csc',
      });
      // Set only after both inputs exist, because `submit` reads both.
      this.isReady = true;
      this.handlers.ready?.();
    }

    /**
     * Keeps one handler per event; a later one replaces it. A "ready" handler that is added after
     * the fields are drawn runs at once.
     */
    on(event, handler) {
      this.handlers[event] = handler;
      if (event === 'ready' && this.isReady) handler();
    }

    async submit(payload) {
      try {
        const answer = await fetch(`${origin}/api/olo/baskets/${payload.id}/submit`, {
          method: 'POST',
          headers: { 'Content-Type': 'application/json' },
          body: JSON.stringify({
            ...payload,
            card: { number: this.card.value, cvv: this.cvv.value },
          }),
        });
        const body = await answer.json();
        // A refusal below 500, such as 400, is reported with the code null and the server's
        // message; 503 keeps its number. No connection, or an answer that is not JSON, leads to
        // code 0 below.
        if (answer.ok) this.handlers.success?.(body);
        else this.fail(answer.status < 500 ? null : answer.status, body.message);
      } catch {
        this.fail(0, 'The payment service does not answer. Please try again.');
      }
    }

    fail(code, description) {
      this.handlers.error?.([{ code, description }]);
    }
  }

  window.Olo = { CheckoutFrame };
})();
