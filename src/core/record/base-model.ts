import type { Dayjs } from '../time/dayjs';

type Fields = Record<string, unknown>;

/** The base of every record that is built from a server's answer. */
export abstract class BaseModel {
  /**
   * Copies every field of the data, known or not, but those that its own list `ignore` names.
   * Records call it last in their constructor, so the data wins over defaults; only null leaves a
   * list empty.
   */
  initialize(data?: object | null): void {
    if (!data) return;
    const { ignore } = data as { ignore?: string[] };
    const [from, to] = [data, this] as [Fields, Fields];
    for (const name in from) {
      if (ignore && (name === 'ignore' || ignore.includes(name))) continue;
      if (from[name] === null && Array.isArray(to[name])) continue;
      to[name] = from[name];
    }
  }
}

/**
 * Default of a field that every answer of the platform fills. It is null, as long as a record is
 * built from nothing; its type is that of the field, so that readers need not ask.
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

/**
 * Turns nested parts of the data into records, in the data itself: a plain object into one, a list
 * of them into a list. What is a record of that class already stays the same.
 */
export function buildParts<Data extends object>(
  data: Data | null | undefined,
  parts: { [Field in keyof Data]?: RecordClass },
): void {
  if (!data) return;
  for (const field in parts) {
    const value: unknown = data[field];
    const type = parts[field] as new (data: unknown) => BaseModel;
    if (!value) continue;
    data[field] = (
      Array.isArray(value) ? value.map((part) => recordOf(type, part)) : recordOf(type, value)
    ) as Data[typeof field];
  }
}

function recordOf(type: new (data: unknown) => BaseModel, part: unknown): BaseModel {
  return part instanceof type ? part : new type(part);
}

/** Adds links to an owner to a part's data; a record, which has its owner, is copied for the new one. */
export function linked<Data extends object, Links extends object>(
  data: Data,
  links: Links,
): Data & Links {
  return data instanceof BaseModel ? { ...data, ...links } : Object.assign(data, links);
}
