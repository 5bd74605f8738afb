import { BaseModel } from '../record/base-model';

/** A part of an address from Google. */
export class AddressComponent extends BaseModel {
  declare long_name: string;
  declare short_name: string;
  declare types: string[];

  constructor(data: Partial<AddressComponent>) {
    super();
    this.initialize(data);
  }
}
