import { readFileSync } from 'node:fs';
import type { Static, TSchema } from 'typebox';
import { Value } from 'typebox/value';
import { DAY, startOfDay } from './local-time.ts';

/** Reads a file of seed data below `server/`; a mistake stops the start and is named. */
export function readSeed<Schema extends TSchema>(file: string, schema: Schema): Static<Schema> {
  const data: unknown = JSON.parse(readFileSync(new URL(`../${file}`, import.meta.url), 'utf8'));
  const [mistake] = Value.Errors(schema, data);
  if (mistake) throw new Error(`server/${file}: ${mistake.instancePath} ${mistake.message}`);
  return data as Static<Schema>;
}

/** "+10 d" is midnight in ten days, "-3 d 09:15" a quarter past nine three days ago. */
export const relativeDay = /^([+-]\d+) d(?: (\d\d):(\d\d))?$/;

/** Reads such a day on the clock that `now` was read from. */
export function dayFrom(text: string, now: number): number {
  const [, days, hours = 0, minutes = 0] = relativeDay.exec(text) ?? [];
  return startOfDay(now) + Number(days) * DAY + (Number(hours) * 60 + Number(minutes)) * 60_000;
}
