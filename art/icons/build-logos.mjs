// Draws the logos: the brand's name in a free font, with an egg as its O and a rising sun.
import { readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import opentype from 'opentype.js';

const fontFile = createRequire(import.meta.url).resolve(
  '@fontsource/caprasimo/files/caprasimo-latin-400-normal.woff',
);
/**
 * A Buffer from Node can be a view into a larger ArrayBuffer. The copy has a buffer of its own
 * that holds just the font's bytes.
 */
const { buffer } = Uint8Array.from(await readFile(fontFile));
const font = opentype.parse(buffer);

/**
 * Both are fractions of the font size. The cap height serves to center the egg on the capitals.
 */
const eggWidth = 0.62;
const capHeight = 0.676;

/** Draws a word from x to x + width, with its baseline at y. The height follows from the width. */
function lettering(word, x, y, width) {
  // lengthOf() measures the word at font size 1, so a word 4 long that must fill 200 gets size 50.
  const size = width / lengthOf(word);
  let letters = '';
  let egg = '';
  let at = x;
  for (const letter of word) {
    if (letter === 'O') {
      // At size 100 the egg's center is 32 after the pen. The shell is 58 wide, so it spans 3 to
      // 61, and the next letter starts at 65. A word may have one O at most, as a second would
      // replace this egg.
      egg = eggAt(at + (eggWidth * size) / 2 + 0.01 * size, y - (capHeight * size) / 2, size);
      at += (eggWidth + 0.03) * size;
    } else {
      const glyph = font.charToGlyph(letter);
      letters += glyph.getPath(at, y, size).toPathData(2);
      at += (glyph.advanceWidth / font.unitsPerEm) * size;
    }
  }
  return `<path fill="currentColor" d="${letters}" />\n  ${egg}`;
}

function lengthOf(word) {
  // The advances must equal those in lettering(), including the 0.03 beside the egg, or the word
  // misses its width.
  return [...word].reduce((sum, letter) => {
    const advance = font.charToGlyph(letter).advanceWidth / font.unitsPerEm;
    return sum + (letter === 'O' ? eggWidth + 0.03 : advance);
  }, 0);
}

/**
 * The measures are for font size 100. With the evenodd rule the inner egg is a hole, so the egg
 * white shows whatever lies behind the logo.
 */
function eggAt(x, y, size) {
  const s = size / 100;
  const shell = eggPath(x, y, 29 * s, 37 * s);
  const white = eggPath(x, y + 1 * s, 18.5 * s, 25 * s);
  return `<path fill="currentColor" fill-rule="evenodd" d="${shell}${white}" />
  <circle cx="${round(x)}" cy="${round(y + 5 * s)}" r="${round(12.5 * s)}" fill="#f0dc29" />`;
}

/** Returns the path of an upright egg. w and h are half its width and height. */
function eggPath(x, y, w, h) {
  const p = (dx, dy) => `${round(x + dx * w)} ${round(y + dy * h)}`;
  return `M${p(0, -1)}C${p(0.56, -1)} ${p(1, -0.3)} ${p(1, 0.22)}C${p(1, 0.68)} ${p(0.56, 1)} ${p(0, 1)}C${p(-0.56, 1)} ${p(-1, 0.68)} ${p(-1, 0.22)}C${p(-1, -0.3)} ${p(-0.56, -1)} ${p(0, -1)}Z`;
}

function round(value) {
  return Math.round(value * 100) / 100;
}

/** Draws the rising sun behind the name. */
function sunrise(x, y, radius) {
  const rays = [];
  // Angles count from straight up. Multiples of 40 get the longer rays: with radius 32, the ray at
  // 0 ends at 52.8 and the one at 20 ends at 48.
  for (let angle = -80; angle <= 80; angle += 20) {
    const [sin, cos] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)];
    const at = (r) => `${round(x + sin * r)} ${round(y - cos * r)}`;
    rays.push(`M${at(radius * 1.22)}L${at(radius * (angle % 40 ? 1.5 : 1.65))}`);
  }
  return `<path fill="#f0dc29" d="M${x - radius} ${y}a${radius} ${radius} 0 0 1 ${2 * radius} 0z" />
  <path stroke="currentColor" stroke-width="2.5" stroke-linecap="round" d="${rays.join('')}" />`;
}

const logos = {
  'cube-logo': {
    size: [120, 64],
    parts: [lettering('MORN', 1, 28, 118), lettering('VALE', 1, 62, 118)],
  },
  'main-logo': {
    size: [240, 96],
    parts: [sunrise(120, 58, 32), lettering('MORNVALE', 2, 92, 236)],
  },
  'logo-rect': {
    size: [240, 96],
    parts: [
      '<rect width="240" height="96" rx="16" fill="#3f5e71" />',
      '<rect x="6" y="6" width="228" height="84" rx="11" stroke="#fff" stroke-opacity=".5" />',
      lettering('MORNVALE', 20, 59, 200).replaceAll('currentColor', '#fff'),
    ],
  },
};

// build-icons.mjs reads logo-rect from brand/, so it has to run after this script to pick up a
// changed logo.
for (const [name, { size, parts }] of Object.entries(logos)) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size.join(' ')}" fill="none">\n  ${parts.join('\n  ')}\n</svg>\n`;
  await writeFile(new URL(`brand/${name}.svg`, import.meta.url), svg);
}
