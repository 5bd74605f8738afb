import { readdirSync } from 'node:fs';
import { Type } from 'typebox';
import { dayFrom, readSeed, relativeDay } from '../platform/seed.ts';

/** What the brand edits without a new release. */
const ContentFile = Type.Object({
  type: Type.String(),
  entries: Type.Array(
    Type.Record(Type.String(), Type.Union([Type.String(), Type.Number(), Type.Boolean()])),
  ),
});

type Entry = Record<string, string | number | boolean>;

const folder = new URL('./entries/', import.meta.url);

export class Content {
  private readonly types = new Map(
    readdirSync(folder).map((file) => {
      const { type, entries } = readSeed(`content/entries/${file}`, ContentFile);
      return [withoutBrand(type), entries] as const;
    }),
  );

  /** The entries in their stored order; only those whose field has the value, when one is named. */
  list(type: string, where: { field?: string; value?: string }, now: number, origin: string) {
    const { field, value } = where;
    return (this.types.get(withoutBrand(type)) ?? [])
      .filter((entry) => field === undefined || String(entry[field]) === value)
      .map((entry) => asOf(entry, now, origin));
  }
}

/** Clients without a brand of their own ask for "nullContentModal". */
function withoutBrand(type: string): string {
  return type.replace(/^.*(?=Content)/, '');
}

/** Days count from today at each read, so that nothing runs out while the platform stands. */
function asOf(entry: Entry, now: number, origin: string): Entry {
  const values = Object.entries(entry).map(([field, value]) => {
    if (typeof value !== 'string') return [field, value];
    if (relativeDay.test(value)) return [field, new Date(dayFrom(value, now)).toISOString()];
    return [field, value.replace('{origin}', origin)];
  });
  return Object.fromEntries(values);
}
