import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { fail } from './install.mjs';

/** The reduced file that replaces src/assets/i18n/en.json in builds: see angular.json. */
const table = '.angular/texts/en.json';

const whole = JSON.parse(await readFile('src/assets/i18n/en.json', 'utf8'));
const texts = new Map(list(whole));
/** Matches a key in quotes, and other texts with dots. */
const quotedKey = /(["'`])([\w&-]+(?:\.[\w&-]+)+)\1/g;

/**
 * Bundler plugin that replaces each key with its text. So a text loads with the code that shows it,
 * and the first bundle has no texts of other pages.
 */
export const textsForKeys = {
  name: 'texts-for-keys',
  transform: (code) =>
    code.replace(quotedKey, (literal, _quote, key) =>
      texts.has(key) ? JSON.stringify(texts.get(key)) : literal,
    ),
};

/**
 * Writes the reduced file. It has only the texts that the app looks up at runtime, because their
 * keys are computed. Stops the build if a text is missing, because guests would read its key.
 */
export async function pickTexts() {
  const code = await readCode('src');
  const keys = [...code.matchAll(quotedKey)].map(([, , key]) => key);
  const missing = keys.filter((key) => key.split('.')[0] in whole && !isInTable(key));
  if (missing.length) fail(`src/assets/i18n/en.json has no text for ${missing.join(', ')}.`);
  await mkdir(path.dirname(table), { recursive: true });
  await writeFile(table, JSON.stringify(pick(whole, '', code)));
}

function isInTable(key) {
  return key.split('.').reduce((group, name) => group?.[name], whole) !== undefined;
}

function list(group, prefix = '') {
  return Object.entries(group).flatMap(([name, text]) =>
    typeof text === 'string' ? [[prefix + name, text]] : list(text, `${prefix}${name}.`),
  );
}

function pick(group, prefix, code) {
  const groups = Object.entries(group).filter(([, text]) => typeof text !== 'string');
  return Object.fromEntries(
    groups.map(([name, texts]) => {
      const key = prefix + name;
      return [name, hasComputedKeys(key, code) ? texts : pick(texts, `${key}.`, code)];
    }),
  );
}

/**
 * Returns whether the code computes keys of this group, such as `Order.labels.${name}`, or passes
 * on the name of the group, such as 'Order.labels'.
 */
function hasComputedKeys(key, code) {
  const ends = [`.$`, `.'`, ...(key.includes('.') ? [`'`, '`'] : [])];
  return ends.some((end) => code.includes(`'${key}${end}`) || code.includes(`\`${key}${end}`));
}

async function readCode(folder) {
  const files = await readdir(folder, { recursive: true });
  const sources = files.filter((file) => /\.(ts|html)$/.test(file) && !file.endsWith('.spec.ts'));
  return (
    await Promise.all(sources.map((file) => readFile(path.join(folder, file), 'utf8')))
  ).join();
}
