/*
 * Models postal addresses in two forms that share their fields: one that belongs to a basket or an
 * order, and one that the user saved. A saved address can be compared with another, turned into a
 * geocoder query and converted to the form for an order. The geocoder's result, if attached, fills
 * in coordinates during that conversion.
 */
import type { GeocodeResponse } from '../geocode/geocode-response';
import { BaseModel, DataOf } from '../record/base-model';

abstract class PostalAddress extends BaseModel {
  id = 0;
  building: string | null = null;
  streetaddress = '';
  city = '';
  state: string | null = null;
  zipcode = '';
  phonenumber: string | null = null;
  specialinstructions: string | null = null;
  /**
   * `declare` creates no property, so the coordinates are absent rather than undefined until set.
   * `toDeliveryAddress` relies on this.
   */
  declare latitude?: number;
  declare longitude?: number;
}

/** The delivery address of a basket or an order. */
export class DeliveryAddress extends PostalAddress {
  isdefault = true;

  constructor(data?: DataOf<DeliveryAddress>) {
    super();
    // Runs here and not in the base class, because field initializers of a subclass run after
    // `super()` and would overwrite the data.
    this.initialize(data);
  }
}

/** An address that the user saved. */
export class UserDeliveryAddress extends PostalAddress {
  declare distance?: number;
  /** The geocoder's result for this address. */
  declare geocode?: GeocodeResponse;

  constructor(data?: DataOf<UserDeliveryAddress>) {
    super();
    this.initialize(data);
  }

  /** Whether both are the same street address; state, phone and instructions don't count. */
  equals(other: UserDeliveryAddress): boolean {
    return (
      this.building === other.building &&
      this.streetaddress === other.streetaddress &&
      this.city === other.city &&
      this.zipcode === other.zipcode
    );
  }

  toDeliveryAddress(): DeliveryAddress {
    const { id, building, streetaddress, city, zipcode, phonenumber } = this;
    // Own properties win over the geocoder's, so its coordinates count only while this address has
    // none. `specialinstructions` is always an own property, so even its null wins.
    const { specialinstructions, latitude, longitude } = { ...this.geocode, ...this };
    return new DeliveryAddress({
      id,
      building,
      streetaddress,
      city,
      zipcode,
      phonenumber,
      specialinstructions,
      latitude,
      longitude,
    });
  }

  setDistance(distance: number): void {
    this.distance = distance;
  }

  toGeocodeQuery(): string {
    const { streetaddress, city, state, zipcode } = this;
    // Empty and null parts are dropped, so no stray commas appear. The building is not part of the
    // query.
    return [streetaddress, city, state, zipcode].filter(Boolean).join(', ');
  }
}
