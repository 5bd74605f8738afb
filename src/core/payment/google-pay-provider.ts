/** Draws the buttons of Google Pay. This one draws none; a real one extends it. */
export class GooglePayProvider {
  setUpGooglePay(_holders: unknown, _onClick: unknown, _options?: unknown): void {}

  async checkout(_basket: unknown, _paymentLine: unknown, _handler: unknown): Promise<void> {}
}
