/*
 * Builds three nested levels of records: the notices, their disclaimers and the images of those.
 * Each constructor handles only the level below it, and a missing or null list becomes an empty
 * one, so loops need no check.
 */
import { BaseModel, DataOf } from '../record/base-model';

/** Notices that a restaurant must show, for example about allergens. */
export class RestaurantDisclaimers extends BaseModel {
  imagepath: string | null = null;
  disclaimers: Disclaimer[] = [];

  constructor(data?: DataOf<RestaurantDisclaimers>) {
    super();
    this.initialize(data, { disclaimers: Disclaimer });
  }
}

export class Disclaimer extends BaseModel {
  code: string | null = null;
  name: string | null = null;
  disclaimer: string | null = null;
  images: DisclaimerImage[] = [];

  constructor(data?: DataOf<Disclaimer>) {
    super();
    this.initialize(data, { images: DisclaimerImage });
  }
}

export class DisclaimerImage extends BaseModel {
  groupname: string | null = null;
  description: string | null = null;
  filename: string | null = null;
  url: string | null = null;
  /**
   * True if the data omits it, while an explicit null replaces it.
   */
  isdefault = true;

  constructor(data?: DataOf<DisclaimerImage>) {
    super();
    this.initialize(data);
  }
}
