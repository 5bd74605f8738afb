import type { Address } from '../baskets/basket.ts';

/** A user's saved card. */
export interface SavedCard {
  accountid: string | number;
  cardtype: string;
  cardsuffix: string;
  isdefault: boolean;
  /** Month such as "2029-05". Gift cards have none. */
  expires?: string;
  giftCardNumber?: string;
}

/** What a user has saved in the seed data. */
interface SavedRow {
  cards: SavedCard[];
  addresses: Address[];
  locationIds: number[];
  /** Past orders saved as favorites. */
  favorites: { id: number; name: string; orderId: string }[];
}

/** Saved data by user id. Card expirations are relative to today. */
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
        accountid: 3,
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
      // Same street address in another town.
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
    favorites: [
      { id: 31, name: 'Sunday usual', orderId: 'or-dana-in-progress' },
      { id: 32, name: 'Parfait run', orderId: 'or-dana-parfait' },
    ],
  },
};
