/* global document, window */

// Fake of the card vault. It stores the entered card and returns tokens for it.
(() => {
  const { href } = new URL(document.currentScript.src);
  // The methods below share these two objects, so the page has one set of fields and one handler
  // per event.
  const handlers = {};
  const inputs = {};

  window.Inline = {
    async initTokenize(_merchantId, fields) {
      const { drawField } = await import(new URL('card-field.js', href).href);
      inputs.cardNumber = await drawField(
        document.getElementById(fields.cardNumber.placeholderElementId),
        {
          label: 'Card Number',
          autocomplete: 'cc-number',
        },
      );
      inputs.cvv = await drawField(document.getElementById(fields.cvv.placeholderElementId), {
        label: 'CVV',
        autocomplete: 'cc-csc',
      });
      handlers.ready?.();
    },

    on(event, handler) {
      handlers[event] = handler;
      // The CVV field is drawn last, so its presence means that both fields are there.
      if (event === 'ready' && inputs.cvv) handler();
    },

    // Styles of placeholders are ignored.
    setStyle(field, css) {
      // Does nothing until the field is drawn. Added declarations come after those of `drawField`
      // and so override them.
      if (inputs[field]) inputs[field].style.cssText += css;
    },

    setPlaceholder(field, text) {
      if (inputs[field]) inputs[field].placeholder = text;
    },

    async submit() {
      const card = { cardNumber: inputs.cardNumber.value, cvv: inputs.cvv.value };
      const answer = await fetch(new URL('vault', href), {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(card),
      });
      // The vault always sends `fields`; the rest, `transactionId` and `cardInfo`, is there only
      // for a valid card. `validate` is therefore called each time, and `success` only after it
      // without errors.
      const { fields, ...success } = await answer.json();
      const hasErrors = Object.values(fields).some(({ valid }) => !valid);
      handlers.validate?.({ hasErrors, fields });
      if (!hasErrors) handlers.success?.({ result: 'success', ...success });
    },
  };
})();
