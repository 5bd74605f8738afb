// Reduces the fonts to the characters that an English menu needs.
import { readFile, writeFile } from 'node:fs/promises';
import subsetFont from 'subset-font';

/**
 * Codes 32 to 126, from the space to the tilde.
 */
const ascii = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index)).join('');
/**
 * A character missing here and in ascii is dropped from the fonts, and browsers then show it in a
 * fallback font. The no-break space is escaped because it looks like a normal one.
 */
const beyond = '\u00a0‘’“”–—…•·©®™°¢½¼¾×−àâäçèéêëíîïñóôöúüÉÑ';

const cuts = {
  'condensed-regular': 'oswald/files/oswald-latin-400-normal',
  'condensed-bold': 'oswald/files/oswald-latin-600-normal',
  'serif-light': 'merriweather/files/merriweather-latin-300-normal',
  'sans-regular': 'open-sans/files/open-sans-latin-400-normal',
  'sans-bold': 'open-sans/files/open-sans-latin-700-normal',
};

const root = new URL('../../', import.meta.url);

for (const [name, source] of Object.entries(cuts)) {
  const font = await readFile(new URL(`node_modules/@fontsource/${source}.woff2`, root));
  const cut = await subsetFont(font, ascii + beyond, { targetFormat: 'woff2' });
  await writeFile(new URL(`src/assets/fonts/${name}.woff2`, root), cut);
  console.log(`${name}.woff2 ${(cut.length / 1000).toFixed(1)} kB`);
}
