import { readFile, writeFile } from 'node:fs/promises';

/** Writes values into the places that a project has for them; where its makers took one away, none. */
export async function setValues(file, places) {
  let text = await readFile(file, 'utf8');
  for (const [place, value] of places) text = text.replace(place, () => value);
  await writeFile(file, text);
}
