import { BaseModel, DataOf } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';
import { ContactDetails, ContactSource } from '../user/contact-details';

/** The attributes of an Amazon Cognito user. */
export class CognitoUser extends BaseModel implements ContactSource {
  zipcode: string | null = null;
  declare phone_number?: string;

  constructor(data?: Record<string, unknown>) {
    super();
    const attributes = Object.entries(data ?? {}).map(([name, value]) => {
      if (name === 'phone_number') return [name, (value as string | null)?.replace('+1', '')];
      if (name.startsWith('custom:')) return [name.slice('custom:'.length), flagOf(value)];
      return [name, value];
    });
    this.initialize(Object.fromEntries(attributes));
  }

  toContactDetails(): Partial<ContactDetails> {
    return { ...this, zip: this.zipcode };
  }
}

function flagOf(value: unknown): unknown {
  return value === 'true' || (value === 'false' ? false : value);
}

/** The response to signing up, after which Cognito sends a confirmation code. */
export class CognitoCodeDelivery extends BaseModel {
  deliveryMedium: string | null = null;
  userId: string | null = null;

  constructor(data?: DataOf<CognitoCodeDelivery>) {
    super();
    this.initialize(data);
  }
}

/** Cognito's part of the sign-up response. */
export class CognitoResult extends CopiedRecord {}
