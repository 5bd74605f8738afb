import { FormControl } from '@angular/forms';
import { clock } from '../../../core/time/clock';
import { formatExpiry, validateExpiry, readExpiry } from '../../expiry';
import { findCardErrors } from './card-errors';

describe('a rejection', () => {
  it.each([
    ['Your card was declined.', 'number'],
    ['This card has expired.', 'expiry'],
    ["Your card's expiration date is incomplete.", 'expiry'],
    ['The CVV does not match.', 'cvv'],
    ['The zip code does not match.', 'zip'],
    ['This gift card holds too little.', undefined],
    ['The restaurant has closed.', undefined],
  ])('"%s" is shown at the field %s', (message, field) => {
    expect(findCardErrors(message)).toEqual(field && { [field]: message });
  });
});

describe('the expiration date', () => {
  // The evening of March 31 in Quillhaven, but already April in UTC.
  beforeEach(() => clock.set(Date.parse('2026-04-01T01:00:00Z')));
  afterEach(() => clock.reset());

  it.each([
    { typed: '0529', shown: '05 / 29', sent: { expirymonth: '5', expiryyear: '2029' } },
    { typed: '5/29', shown: '05 / 29', sent: { expirymonth: '5', expiryyear: '2029' } },
    { typed: '1/29', shown: '01 / 29', sent: { expirymonth: '1', expiryyear: '2029' } },
    { typed: '12/2030', shown: '12 / 30', sent: { expirymonth: '12', expiryyear: '2030' } },
    { typed: '13/29', shown: '13 / 29', fault: 'Error.card.expiry_incomplete' },
    { typed: '05', shown: '05', fault: 'Error.card.expiry_incomplete' },
    { typed: '02/26', shown: '02 / 26', fault: 'Error.expiry_error' },
    { typed: '05/75', shown: '05 / 75', fault: 'Error.expiry_error' },
    { typed: '03/26', shown: '03 / 26', sent: { expirymonth: '3', expiryyear: '2026' } },
  ])('typed or pasted as $typed is shown as $shown', ({ typed, shown, sent, fault }) => {
    const typeNext = (text: string, character: string) => formatExpiry(text + character);
    expect([...typed].reduce(typeNext, '')).toBe(shown);
    expect(formatExpiry(typed)).toBe(shown);
    if (sent) expect(readExpiry(shown)).toEqual(sent);
    expect(validateExpiry(new FormControl(shown, { nonNullable: true }))?.['expiry']).toBe(fault);
  });
});
