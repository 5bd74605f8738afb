import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

/** The table that the builds take in place of the whole one: see angular.json. */
const table = '.angular/texts/en.json';

/** The table also holds texts that no page shows; a first visit does not wait for them. */
export async function pickTexts() {
  const whole = JSON.parse(await readFile('src/assets/i18n/en.json', 'utf8'));
  const code = await readCode('src');
  await mkdir(path.dirname(table), { recursive: true });
  await writeFile(table, JSON.stringify(pick(whole, '', code)));
}

function pick(group, prefix, code) {
  const picked = Object.entries(group).map(([name, text]) => {
    const key = prefix + name;
    if (typeof text === 'string') return [name, code.includes(key) ? text : undefined];
    return [name, isWhole(key, code) ? text : pick(text, `${key}.`, code)];
  });
  return Object.fromEntries(picked.filter(([, text]) => text !== undefined));
}

/** Whether the code puts keys of this group together: `Order.labels.${name}`, or later on 'Order.labels'. */
function isWhole(key, code) {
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
