import type { CardEntry, TakenPayment } from '../payment-form';

/** Where the fields are drawn. */
export interface CardPlaces {
  number: HTMLElement;
  cvv: HTMLElement;
}

export type CardField = 'number' | 'expiry' | 'cvv' | 'zip';

/** What is wrong with a card, by the field in which the guest can mend it. */
export type CardFaults = Partial<Record<CardField, string>>;

/**
 * Card fields of another maker, drawn into our page. What is typed there never reaches the app: it
 * gets a token, or leaves the sending to them.
 */
export interface CardFields {
  /** For analytics. */
  readonly label: CardEntry;
  /** Gets what is needed before anything can be drawn. */
  load(): Promise<void>;
  draw(places: CardPlaces): Promise<void>;
  take(): Promise<TakenPayment | { faults: CardFaults }>;
}
