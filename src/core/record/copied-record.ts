import { BaseModel } from './base-model';

/**
 * A record that takes an answer over as it is. Heirs only `declare` their fields: an initialised
 * one would be set after the copying, and lose what it got.
 */
export abstract class CopiedRecord extends BaseModel {
  constructor(data?: object | null) {
    super();
    this.initialize(data);
  }
}
