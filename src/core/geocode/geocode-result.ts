import { BaseModel } from '../record/base-model';
import { GeocodeData } from './geocode-data';
import { GeocodeResponse } from './geocode-response';

/** A suggestion from an address search. */
export class GeocodeResult extends BaseModel {
  /** The text to show. */
  declare address: string;
  declare id?: string;
  /** The id for loading details from Google. */
  declare place_id?: string;
  /** Set if the suggestion includes coordinates. */
  declare geocodeResponse?: GeocodeResponse;

  constructor(data: GeocodeData) {
    super();
    this.initialize(data);
    if (data.geometry) this.geocodeResponse = new GeocodeResponse(data);
    this.address =
      data.formattedAddress ?? data.description ?? this.geocodeResponse?.address ?? this.address;
  }
}
