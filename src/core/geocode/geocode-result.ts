import { BaseModel } from '../record/base-model';
import { GeocodeData } from './geocode-data';
import { GeocodeResponse } from './geocode-response';

/** One suggestion of an address search. */
export class GeocodeResult extends BaseModel {
  /** The text to show. */
  declare address: string;
  declare id?: string;
  /** With it, Google tells the details of its suggestion. */
  declare place_id?: string;
  /** There when the suggestion comes with its place on the map. */
  declare geocodeResponse?: GeocodeResponse;

  constructor(data: GeocodeData) {
    super();
    this.initialize(data);
    if (data.geometry) this.geocodeResponse = new GeocodeResponse(data);
    this.address =
      data.formattedAddress ?? data.description ?? this.geocodeResponse?.address ?? this.address;
  }
}
