import { BaseModel, buildParts, DataOf } from '../record/base-model';

/** The notes that a restaurant must show, on allergens for example. */
export class RestaurantDisclaimers extends BaseModel {
  imagepath: string | null = null;
  disclaimers: Disclaimer[] = [];

  constructor(data?: DataOf<RestaurantDisclaimers>) {
    super();
    buildParts(data, { disclaimers: Disclaimer });
    this.initialize(data);
  }
}

export class Disclaimer extends BaseModel {
  code: string | null = null;
  name: string | null = null;
  disclaimer: string | null = null;
  images: DisclaimerImage[] = [];

  constructor(data?: DataOf<Disclaimer>) {
    super();
    buildParts(data, { images: DisclaimerImage });
    this.initialize(data);
  }
}

export class DisclaimerImage extends BaseModel {
  groupname: string | null = null;
  description: string | null = null;
  filename: string | null = null;
  url: string | null = null;
  isdefault = true;

  constructor(data?: DataOf<DisclaimerImage>) {
    super();
    this.initialize(data);
  }
}
