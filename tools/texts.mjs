import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

/** The table that the builds take in place of the whole one: see angular.json. */
const table = '.angular/texts/en.json';

const whole = JSON.parse(await readFile('src/assets/i18n/en.json', 'utf8'));
const texts = new Map(list(whole));

/**
 * For the joiner of scripts: puts each text in the place of its key. So it arrives with the code that
 * shows it, and the first bundle holds none of other pages.
 */
export const textsForKeys = {
  name: 'texts-for-keys',
  transform: (code) =>
    code.replace(/(["'`])([\w&-]+(?:\.[\w&-]+)+)\1/g, (literal, _quote, key) =>
      texts.has(key) ? JSON.stringify(texts.get(key)) : literal,
    ),
};

/** Leaves in the table what the app looks up there: groups whose keys are put together. */
export async function pickTexts() {
  const code = await readCode('src');
  await mkdir(path.dirname(table), { recursive: true });
  await writeFile(table, JSON.stringify(pick(whole, '', code)));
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
      return [name, isPutTogether(key, code) ? texts : pick(texts, `${key}.`, code)];
    }),
  );
}

/** Whether keys of this group are put together: `Order.labels.${name}`, or later on 'Order.labels'. */
function isPutTogether(key, code) {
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
