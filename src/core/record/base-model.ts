import type { Dayjs } from '../time/dayjs';

type Fields = Record<string, unknown>;

/** The base class of all records that are created from server responses. */
export abstract class BaseModel {
  /**
   * Copies all fields of the data, including unknown ones, except those listed in its `ignore`
   * field, and turns nested data into records. It doesn't change the data. Subclasses call it in
   * their constructors, so that the data overrides their defaults.
   */
  initialize<Data extends object>(data?: Data | null, parts: Parts<Data> = {}): void {
    if (!data) return;
    const { ignore } = data as { ignore?: string[] };
    const [from, to] = [data, this] as [Fields, Fields];
    for (const name in from) {
      if (ignore && (name === 'ignore' || ignore.includes(name))) continue;
      if (from[name] === null && keepsDefault(to, name)) continue;
      to[name] = from[name];
    }
    buildParts(to as Data, parts);
  }
}

/**
 * Whether to skip a null: lists and strings keep their default, and fields without a default stay
 * undefined.
 */
function keepsDefault(record: Fields, name: string): boolean {
  return Array.isArray(record[name]) || typeof record[name] === 'string' || !(name in record);
}

/**
 * The default for fields that the platform or the constructor always sets. It's null if a record is
 * created without data, but typed as `never`, so that readers don't need null checks. Fields that a
 * response can omit have a normal null default and type.
 */
export const unset = null as never;

/**
 * The data for creating a record: a server response, a stored record or another record. Nested
 * records can be plain objects, and dates and numbers can be strings.
 */
export type DataOf<Model> = {
  -readonly [Field in keyof Model as Model[Field] extends Method ? never : Field]?: Raw<
    Model[Field]
  > | null;
};

type Method = (...parameters: never[]) => unknown;

type Raw<Value> = Value extends Dayjs
  ? Dayjs | string
  : Value extends number
    ? number | string
    : Value extends (infer Element)[]
      ? Raw<Element>[]
      : Value extends BaseModel
        ? DataOf<Value>
        : Value;

type RecordClass = new (data: never) => BaseModel;
type Parts<Data> = { [Field in keyof Data]?: RecordClass };

/** Replaces the owner's plain nested objects with records. */
export function buildParts<Owner extends object>(owner: Owner, parts: Parts<Owner>): void {
  for (const field in parts) {
    const type = parts[field];
    if (type && owner[field]) owner[field] = toRecord(type, owner[field]) as Owner[typeof field];
  }
}

/** Turns a plain object, or a list of them, into records. Existing records stay the same. */
function toRecord(type: RecordClass, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((part) => toRecord(type, part));
  return value instanceof type ? value : new type(value as never);
}
