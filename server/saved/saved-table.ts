import type { Address } from '../baskets/basket.ts';

/** A card that a person keeps for the next order. */
export interface SavedCard {
  accountid: string;
  cardtype: string;
  cardsuffix: string;
  isdefault: boolean;
  /** "2029-05"; a gift card has none. */
  expires?: string;
  giftCardNumber?: string;
}

/** What a person has saved from the start. */
interface SavedRow {
  cards: SavedCard[];
  addresses: Address[];
  locationIds: number[];
  /** Earlier orders under a name. */
  favourites: { id: number; name: string; orderId: string }[];
}

/** By user id; a card's month is counted from today. */
export const savedTable: Record<string, SavedRow> = {
  'us-0001': {
    cards: [
      {
        accountid: 'acc-1',
        cardtype: 'Visa',
        cardsuffix: '1234',
        isdefault: true,
        expires: '+900 d',
      },
      {
        accountid: 'acc-2',
        cardtype: 'Amex',
        cardsuffix: '9876',
        isdefault: false,
        expires: '-365 d',
      },
      {
        accountid: 'acc-3',
        cardtype: 'Gift Card',
        cardsuffix: '4411',
        isdefault: false,
        giftCardNumber: '6006490000004411',
      },
    ],
    addresses: [
      {
        id: 1,
        building: 'Apt 5',
        streetaddress: '12 Tailor St',
        city: 'Quillhaven',
        state: 'IL',
        zipcode: '60991',
        phonenumber: '',
        specialinstructions: 'Ring twice',
        latitude: 40.396,
        longitude: -87.605,
      },
      // The same door in another town.
      {
        id: 2,
        building: 'Apt 5',
        streetaddress: '12 Tailor St',
        city: 'Harrowby',
        state: 'IL',
        zipcode: '60995',
        phonenumber: '',
        specialinstructions: '',
        latitude: 40.302,
        longitude: -87.746,
      },
      {
        id: 3,
        building: null,
        streetaddress: '8 Ferry Lane',
        city: 'Quillhaven',
        state: 'IL',
        zipcode: '60993',
        phonenumber: '',
        specialinstructions: '',
        latitude: 40.404,
        longitude: -87.556,
      },
    ],
    locationIds: [7001],
    favourites: [
      { id: 31, name: 'Sunday usual', orderId: 'or-dana-in-progress' },
      { id: 32, name: 'Parfait run', orderId: 'or-dana-parfait' },
    ],
  },
};
