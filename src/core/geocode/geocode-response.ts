/*
 * Turns a place from any of the geocoding services into one shape with a display text, coordinates
 * and, if the data allows it, a parsed address.
 */
import { BaseModel } from '../record/base-model';
import { AddressComponent } from './address-component';
import { GeocodeData } from './geocode-data';
import { ParsedAddress } from './parsed-address';

/** An address with its coordinates. */
export class GeocodeResponse extends BaseModel {
  /** The text to show. */
  declare address: string;
  declare latitude: number;
  declare longitude: number;
  declare parsedAddress?: ParsedAddress;
  declare address_components?: AddressComponent[];

  constructor(data: GeocodeData) {
    super();
    this.initialize(data, { address_components: AddressComponent });

    const { formattedAddress, formatted_address, addressLabel, placeLabel, geometry } = data;
    // `||` also skips empty texts, and the last resort is an empty string.
    this.address =
      formattedAddress || formatted_address || data.address || addressLabel || placeLabel || '';

    const { location, coordinates } = geometry ?? {};
    if (location) [this.latitude, this.longitude] = [location.lat, location.lng];
    // Longitude comes first here: [-73.9, 40.7] gives latitude 40.7. If both formats are present,
    // this one wins.
    if (coordinates) [this.longitude, this.latitude] = coordinates;

    if (data.address_components) {
      this.parsedAddress = new ParsedAddress(data);
    } else if (data.place_name || formattedAddress) {
      this.parsedAddress = new ParsedAddress(data);
      // Replaces the text chosen above; places with `address_components` keep theirs.
      this.address = this.parsedAddress.format();
    }
  }
}
