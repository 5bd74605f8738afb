import type { Dayjs } from '../time/dayjs';

type Fields = Record<string, unknown>;

/** The base of every record that is built from a server's answer. */
export abstract class BaseModel {
  /**
   * Copies every field of the data, known or not, but those that its own list `ignore` names, and
   * makes records of the parts. The data itself stays as it is. Records call it in their constructor,
   * so it wins over defaults.
   */
  initialize<Data extends object>(data?: Data | null, parts: Parts<Data> = {}): void {
    if (!data) return;
    const { ignore } = data as { ignore?: string[] };
    const [from, to] = [data, this] as [Fields, Fields];
    for (const name in from) {
      if (ignore && (name === 'ignore' || ignore.includes(name))) continue;
      if (from[name] === null && saysNothing(to, name)) continue;
      to[name] = from[name];
    }
    buildParts(to as Data, parts);
  }
}

/** With null, a list or a text stays as empty as it is, and a field that has no default stays absent. */
function saysNothing(record: Fields, name: string): boolean {
  return Array.isArray(record[name]) || typeof record[name] === 'string' || !(name in record);
}

/**
 * Default of a field that every answer of the platform fills, or the constructor. It is null as long
 * as a record is built from nothing; its type is that of the field, so that readers need not ask.
 * What an answer may leave out begins as null, and its type says so.
 */
export const unset = null as never;

/**
 * What a record is built from: an answer of the server, a stored record or another record of its
 * kind. Nested parts may still be plain, times and numbers still texts.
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

/** Puts records in the place of an owner's plain parts. */
export function buildParts<Owner extends object>(owner: Owner, parts: Parts<Owner>): void {
  for (const field in parts) {
    const type = parts[field];
    if (type && owner[field]) owner[field] = partOf(type, owner[field]) as Owner[typeof field];
  }
}

/** A record of a plain object, or a list of them. What is a record of that class stays the same. */
function partOf(type: RecordClass, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((part) => partOf(type, part));
  return value instanceof type ? value : new type(value as never);
}
