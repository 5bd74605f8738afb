/* global document, window */

// Fake of the script that draws the Google Pay button.
(() => {
  class PaymentsClient {
    createButton({ onClick }) {
      const button = document.createElement('button');
      Object.assign(button, {
        id: 'gpay-button-online-api-id',
        type: 'button',
        textContent: 'Buy with Google Pay',
        onclick: onClick,
      });
      button.style.cssText =
        'width: 100%; height: 56px; border: 0; border-radius: 30px; background: #000; color: #fff';
      return button;
    }
  }

  window.google = { ...window.google, payments: { api: { PaymentsClient } } };
})();
