import { readFile, writeFile } from 'node:fs/promises';

/** Replaces values in a project's file. Skips places that the project's developers have removed. */
export async function setValues(file, places) {
  let text = await readFile(file, 'utf8');
  for (const [place, value] of places) text = text.replace(place, () => value);
  await writeFile(file, text);
}
