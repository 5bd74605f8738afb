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

  constructor(data?: DataOf<Whole>) {
    super();
    this.initialize(data, { parts: Part });
  }
}

describe('a record', () => {
  it('takes over every field of an answer but those to ignore', () => {
    const answer = { count: null, extra: 1, secret: 2, ignore: ['secret'] };

    expect({ ...new Whole(answer) }).toEqual({ count: null, extra: 1, parts: [] });
  });

  it('has an empty list where the platform sends null', () => {
    expect(new Whole({ parts: null }).parts).toEqual([]);
  });

  it('turns nested parts into records, and shares them with a copy', () => {
    const whole = new Whole({ parts: [{ name: 'one' }, {}] });
    const copy = new Whole(whole);

    expect(whole.parts.map(({ name }) => name)).toEqual(['one', 'unnamed']);
    expect(copy.parts[0]).toBeInstanceOf(Part);
    expect(copy.parts[0]).toBe(whole.parts[0]);
  });
});
