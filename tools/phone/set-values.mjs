import { readFile, writeFile } from 'node:fs/promises';

/**
 * Replaces values in a project's file. Skips places that the project's developers have removed. A
 * function gets the current value.
 */
export async function setValues(file, places) {
  let text = await readFile(file, 'utf8');
  for (const [place, value] of places) {
    text = text.replace(place, typeof value === 'function' ? value : () => value);
  }
  await writeFile(file, text);
}

/** Keeps a higher build number, such as 2026123001, because the stores refuse lower ones. */
export const atLeast = (number) => (current) => (Number(current) > number ? current : number);
