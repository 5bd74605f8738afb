import { readFile, writeFile } from 'node:fs/promises';
import { fail } from './install.mjs';

/** Replaces texts in a generated file. Stops if one is missing, because its generator has changed. */
export async function replaceTexts(file, replacements) {
  let content = await readFile(file, 'utf8');
  for (const [text, replacement] of Object.entries(replacements)) {
    if (!content.includes(text)) {
      fail(`${file} no longer contains this text, which our tools replace:\n${text}`);
    }
    content = content.replaceAll(text, () => replacement);
  }
  await writeFile(file, content);
}
