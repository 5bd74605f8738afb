import { BaseModel } from './base-model';

/**
 * A record whose constructor only copies the data. Subclasses must `declare` their fields: field
 * initializers run after this constructor and would overwrite the data.
 */
export abstract class CopiedRecord extends BaseModel {
  constructor(data?: object | null) {
    super();
    this.initialize(data);
  }
}
