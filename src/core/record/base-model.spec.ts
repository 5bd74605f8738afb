/*
 * Checks how `BaseModel` copies data, using two small records. `Whole` has a nullable number, a
 * list, a string and a field without a default, so that each way of treating null has a field that
 * shows it, and `Part` shows the nesting.
 */
import { BaseModel, DataOf } from './base-model';

class Part extends BaseModel {
  name = 'unnamed';

  constructor(data?: DataOf<Part>) {
    super();
    this.initialize(data);
  }
}

class Whole extends BaseModel {
  count: number | null = 0;
  parts: Part[] = [];
  note = '';
  declare price?: number;

  constructor(data?: DataOf<Whole>) {
    super();
    this.initialize(data, { parts: Part });
  }
}

describe('a record', () => {
  it('copies all fields of the data except ignored ones', () => {
    const answer = { count: null, extra: 1, secret: 2, ignore: ['secret'] };

    expect({ ...new Whole(answer) }).toEqual({ count: null, extra: 1, parts: [], note: '' });
  });

  it('null becomes an empty list, an empty string or undefined', () => {
    // The fallback 0 applies only to undefined, so a null that was copied into `price` would fail
    // the test.
    const { parts, note, price = 0 } = new Whole({ parts: null, note: null, price: null });
    expect({ parts, note, price }).toEqual({ parts: [], note: '', price: 0 });
  });

  it('nested data becomes records, which a copy shares', () => {
    const whole = new Whole({ parts: [{ name: 'one' }, {}] });
    const copy = new Whole(whole);

    expect(whole.parts.map(({ name }) => name)).toEqual(['one', 'unnamed']);
    expect(copy.parts[0]).toBeInstanceOf(Part);
    // `toBe` compares identity: a change to this part shows in both records.
    expect(copy.parts[0]).toBe(whole.parts[0]);
  });
});
