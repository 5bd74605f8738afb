/*
 * Holds each user's saved data in memory and turns bags into favorites and favorites back into
 * order lines. The constructor fills the map from `savedTable`; it reads past orders for the
 * favorites, so `platform.orders` must hold them by then. Saving and lookup go through `ofUser`,
 * which returns the stored record itself, so callers change its lists in place.
 */
import { randomUUID } from 'node:crypto';
import type { Address, Basket } from '../baskets/basket.ts';
import type { Shop } from '../baskets/shop.ts';
import type { BasketSource } from '../baskets/stored-basket.ts';
import type { OrderProduct } from '../orders/order.ts';
import type { Orders } from '../orders/orders.ts';
import { toOrderProduct, toLineRequests } from '../orders/show-order.ts';
import { monthOf } from '../payment/cards.ts';
import type { Clock } from '../platform/clock.ts';
import { momentFrom } from '../platform/moment.ts';
import { PlatformError } from '../platform/platform-error.ts';
import { seed } from '../platform/seed.ts';
import type { User } from '../users/user.ts';
import { type SavedCard, savedTable } from './saved-table.ts';

export interface Favorite {
  id: number;
  name: string;
  restaurantId: number;
  products: OrderProduct[];
}

export interface SavedProduct {
  id: number;
  savedAt: number;
  product: { name: string } & Record<string, unknown>;
}

interface SavedData {
  cards: SavedCard[];
  addresses: Address[];
  locationIds: number[];
  favorites: Favorite[];
  products: SavedProduct[];
}

export class Saved {
  private readonly byUser = new Map<string, SavedData>();
  /**
   * New ids start at 101, above the seeded ids 1 to 3, 31 and 32. Favorites, products and
   * addresses share this counter.
   */
  private lastId = 100;

  constructor(private readonly platform: Shop & { clock: Clock; orders: Orders }) {
    for (const [userId, row] of Object.entries(savedTable)) {
      // Turns a relative expiry such as `+900 d` into a month, counted from the clock's time at
      // construction.
      const month = (expires: string) => monthOf(momentFrom(expires, platform.clock.now()));
      // The lists are copied, so adding or removing entries later leaves those in `savedTable` as
      // they were.
      this.byUser.set(userId, {
        cards: row.cards.map((card) =>
          card.expires ? { ...card, expires: month(card.expires) } : card,
        ),
        addresses: [...row.addresses],
        locationIds: [...row.locationIds],
        favorites: row.favorites.map(({ id, name, orderId }) =>
          seed('saved/saved-table.ts', name, () => {
            const { basket } = platform.orders.find(orderId);
            // Passing the id keeps it as in the table and leaves the counter untouched, since a
            // default argument runs only for `undefined`.
            return this.createFavorite(basket, name, id);
          }),
        ),
        products: [],
      });
    }
  }

  ofUser(owner: User): SavedData {
    const empty = { cards: [], addresses: [], locationIds: [], favorites: [], products: [] };
    const belongings = this.byUser.get(owner.userId) ?? empty;
    // A new user's empty record must be stored, or whatever a caller pushes to it would be lost.
    this.byUser.set(owner.userId, belongings);
    return belongings;
  }

  createFavorite({ vendorid, products }: Basket, name: string, id = this.newId()): Favorite {
    const lines = products.map((line) => toOrderProduct(this.platform, vendorid, line));
    return { id, name, restaurantId: vendorid, products: lines };
  }

  newId(): number {
    return ++this.lastId;
  }

  /** Saves a card and returns its id. Updates it if it was saved before. */
  saveCard(owner: User, card: Omit<SavedCard, 'accountid' | 'isdefault'>): string | number {
    const { cards } = this.ofUser(owner);
    // Type and suffix together identify a card, so two cards that share both count as one.
    const known = cards.find(
      ({ cardtype, cardsuffix }) => cardtype === card.cardtype && cardsuffix === card.cardsuffix,
    );
    if (known) {
      // `card` has no `accountid` or `isdefault` by its type, so a known card keeps both while its
      // expiry is updated.
      Object.assign(known, card);
      return known.accountid;
    }
    const accountid = `acc-${randomUUID()}`;
    // The length is read before the push, so only a card added to an empty list becomes the
    // default.
    cards.push({ ...card, accountid, isdefault: cards.length === 0 });
    return accountid;
  }

  saveAddress(owner: User, address: Address): void {
    const { addresses } = this.ofUser(owner);
    // The city isn't compared; the zip code tells the two seeded `12 Tailor St` entries apart,
    // 60991 and 60995. A building of null equals an empty one.
    const isSame = (one: Address) =>
      [one.streetaddress, one.building ?? '', one.zipcode].join() ===
      [address.streetaddress, address.building ?? '', address.zipcode].join();
    if (!addresses.some(isSame)) addresses.push({ ...address, id: this.newId() });
  }

  /** Returns the content for a reorder. Throws 404 if the user doesn't have this favorite. */
  sourceOf(favoriteId: number, owner: User): Pick<BasketSource, 'restaurantId' | 'lines'> {
    // Searches this user's favorites only, so the id of another user's favorite gives 404 too.
    const favorite = this.ofUser(owner).favorites.find(({ id }) => id === favoriteId);
    if (!favorite) throw new PlatformError(404, 'We could not find this favorite.');
    return { restaurantId: favorite.restaurantId, lines: toLineRequests(favorite.products) };
  }
}
