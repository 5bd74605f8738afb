import { BaseModel } from '../record/base-model';

/** One part of an address as Google gives it. */
export class AddressComponent extends BaseModel {
  declare long_name: string;
  declare short_name: string;
  declare types: string[];

  constructor(data: Partial<AddressComponent>) {
    super();
    this.initialize(data);
  }
}
