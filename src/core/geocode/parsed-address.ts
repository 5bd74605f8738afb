import { BaseModel } from '../record/base-model';
import { AddressComponent } from './address-component';
import { GeocodeData } from './geocode-data';

/** An address in the same format for all geocoding providers. */
export class ParsedAddress extends BaseModel {
  declare number?: string | null;
  /** House number and street name. */
  declare street?: string | null;
  declare city?: string | null;
  declare state?: string | null;
  declare postal?: string | null;
  /** Unit or suite. */
  declare subpremise?: string | null;
  declare country?: string | null;
  declare address_components?: AddressComponent[];

  constructor(data: GeocodeData) {
    super();
    this.initialize(data, { address_components: AddressComponent });
    if (data.address_components) this.initialize(fromGoogle(data.address_components));
    if (data.type === 'Feature') this.initialize(fromMapbox(data));
    if (data.provider === 'radar') this.initialize(fromRadar(data));
  }

  isComplete(): boolean {
    return !!(this.number && this.street && this.city && this.state && this.postal);
  }

  /** Returns the address on one line. */
  format(): string {
    const { street, number, city, state, postal, country } = this;
    const parts = [street || number, this.formatUnit(), city, state, postal, country];
    return parts.filter(Boolean).join(', ');
  }

  /** Returns the unit as guests write it, such as "#4" or "Suite 4". */
  formatUnit(): string | null | undefined {
    const { subpremise } = this;
    return subpremise && /^\d+$/.test(subpremise) ? `#${subpremise}` : subpremise;
  }
}

/** Returns null unless the street address is complete. */
function fromGoogle(components: Partial<AddressComponent>[]) {
  const last = (type: string) => components.filter(({ types }) => types?.includes(type)).at(-1);
  const number = last('street_number')?.long_name;
  const street = last('route')?.long_name;
  const city = (last('locality') ?? last('neighborhood'))?.long_name;
  const state = last('administrative_area_level_1')?.short_name;
  const postal = last('postal_code')?.long_name;
  const subpremise = last('subpremise')?.long_name ?? null;

  if (!number || !street || !city || !state || !postal) return null;
  return { number, street: `${number} ${street}`, city, state, postal, subpremise };
}

function fromMapbox({ address, text, context = [] }: GeocodeData) {
  const find = (kind: string) => context.find(({ id }) => id.includes(kind));
  return {
    number: address ?? null,
    street: address && text ? `${address} ${text}` : (text ?? null),
    city: find('place.')?.text ?? null,
    // The code includes the country: US-IL.
    state: find('region.')?.short_code?.split('-')[1] ?? null,
    postal: find('postcode.')?.text ?? null,
    country: find('country.')?.short_code?.toUpperCase() ?? null,
  };
}

function fromRadar({ number, street, unit, city, state, postalCode }: GeocodeData) {
  return {
    number: number || '',
    street: [number, street].filter(Boolean).join(' '),
    city: city || '',
    state: state || '',
    postal: postalCode || '',
    subpremise: unit,
  };
}
