import { readFile, writeFile } from 'node:fs/promises';
import { fail } from '../install.mjs';

/** Puts something in the place of each text that a new project has in this file. */
export async function complete(file, changes) {
  let text = await readFile(file, 'utf8');
  for (const [place, replacement] of Object.entries(changes)) {
    if (!text.includes(place)) fail(`${file} has no ${place} any more.`);
    text = text.replaceAll(place, () => replacement);
  }
  await writeFile(file, text);
}

/** Writes values into the places that a project has for them; where its makers took one away, none. */
export async function setValues(file, places) {
  let text = await readFile(file, 'utf8');
  for (const [place, value] of places) text = text.replace(place, () => value);
  await writeFile(file, text);
}
