// Creates the icon sprite and the separate icon files from the drawings in this folder.
// names.json lists the symbols of each drawing. The folders are named after the size of their
// drawings in pixels. Other sizes are scaled from the nearest one. Drawings in brand/ have their
// own size and colors.
import { existsSync } from 'node:fs';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import pathKitInit from 'pathkit-wasm/bin/pathkit.js';
import { optimize } from 'svgo';

const here = new URL('.', import.meta.url);
const assets = new URL('../../src/assets/', here);
const wasmFile = createRequire(import.meta.url).resolve('pathkit-wasm/bin/pathkit.wasm');
const pathKit = await pathKitInit({ wasmBinary: await readFile(wasmFile) });

const nautical = '#3f5e71';
const coffee = '#534e4c';
const leafGreen = '#025d4c';

/**
 * Fixed colors by the ending of a symbol's name. All other symbols have the color of the text
 * around them.
 */
const colors = {
  'yellow-dark': '#b08d0c',
  yellow: '#e2c100',
  red: '#a50e3b',
  success: '#025d4c',
  disabled: '#6e93aa',
  primary: nautical,
  white: '#fff',
};

const tabs = { home: 'nav-home', order: 'cart', menu: 'nav-menu', waitlist: 'nav-waitlist' };

/** Separate icon files: path, drawing, size and color. */
const files = [
  // Toasts insert this SVG into the page, so it has the color of the text.
  ['svgs/icons/32x32/32-circle-checkmark-filled.svg', 'circle-checkmark-filled', 32],
  ['svgs/icons/32x32/32-map-pin-filled.svg', 'map-pin-filled', 32, nautical],
  ...Object.entries(tabs).flatMap(([tab, drawing]) => [
    [`svgs/icons/Nav/nav-${tab}.svg`, drawing, 24, coffee],
    [`svgs/icons/Nav/nav-${tab}-filled.svg`, `${drawing}-filled`, 24, nautical],
  ]),
  ...['visa', 'mastercard', 'discover', 'amex'].map((card) => [
    `svgs/non-sprite-icons/24-${card}-card.svg`,
    `${card}-card`,
  ]),
  ['svgs/non-sprite-icons/48-giftcard.svg', 'giftcard', 48, nautical],
  ['svgs/non-sprite-icons/avocado-pin.svg', 'avocado-pin'],
  ['svgs/non-sprite-icons/selected-pin.svg', 'selected-pin'],
  ...['gluten-free', 'vegetarian', 'vegan'].map((diet) => [
    `svgs/icons/menu/${diet}.svg`,
    diet,
    24,
    leafGreen,
  ]),
  ['images/mv-logo-rect-primary.svg', 'logo-rect'],
];

/** Line widths by size, so that lines look equally strong at every size. */
const lineWidths = { 8: 1.5, 12: 1.5, 16: 1.5, 24: 1.5, 32: 1.75, 48: 2 };

async function draw(drawing, size, color = 'currentColor') {
  const folder = [size, 24, 48, 'brand'].find((name) =>
    existsSync(new URL(`${name}/${drawing}.svg`, here)),
  );
  const source = await readFile(new URL(`${folder}/${drawing}.svg`, here), 'utf8');
  const restyle =
    folder === 'brand'
      ? []
      : [
          { name: 'convertShapeToPath', params: { convertArcs: true } },
          fitTo(size ?? folder),
          'convertPathData',
          cutHoles,
        ];
  const plugins = [...restyle, 'preset-default'];
  const floatPrecision = folder === 'brand' ? 1 : 2;
  const { data } = optimize(source, { floatPrecision, plugins });
  return data.replaceAll('currentColor', color);
}

/** Scales a drawing, but keeps its line width. */
function fitTo(size) {
  let scale = 1;
  return {
    name: 'fitTo',
    fn: () => ({
      element: {
        enter({ name, attributes }) {
          if (name === 'svg') {
            scale = size / Number(attributes.viewBox.split(' ')[2]);
            attributes.viewBox = `0 0 ${size} ${size}`;
            attributes['stroke-width'] = String(lineWidths[size] / scale);
          } else if (scale !== 1) {
            attributes.transform = `scale(${scale}) ${attributes.transform ?? ''}`;
          }
        },
      },
    }),
  };
}

/** Turns the white parts of a solid icon into holes. */
const cutHoles = {
  name: 'cutHoles',
  fn: () => ({
    element: {
      exit(node) {
        if (node.name !== 'svg' || !node.children.some(isWhite)) return;
        const solid = pathKit.NewPath();
        for (const part of node.children.filter(({ type }) => type === 'element')) {
          const { d, fill, stroke } = part.attributes;
          const width = Number(part.attributes['stroke-width'] ?? node.attributes['stroke-width']);
          const operation = isWhite(part) ? pathKit.PathOp.DIFFERENCE : pathKit.PathOp.UNION;
          if (fill) solid.op(pathKit.FromSVGString(d), operation);
          if (stroke !== 'none') solid.op(outlineOf(d, width), operation);
        }
        const d = solid.toSVGString();
        const attributes = { d, fill: 'currentColor', 'fill-rule': 'evenodd', stroke: 'none' };
        node.children = [{ type: 'element', name: 'path', attributes, children: [] }];
      },
    },
  }),
};

function isWhite({ attributes }) {
  return attributes?.stroke === '#fff' || attributes?.fill === '#fff';
}

function outlineOf(d, width) {
  const { StrokeCap, StrokeJoin } = pathKit;
  return pathKit.FromSVGString(d).stroke({ width, cap: StrokeCap.ROUND, join: StrokeJoin.ROUND });
}

/** Adds width and height, which apply if the page sets no size. */
function withSize(svg) {
  return svg.replace(/viewBox="0 0 (\S+) (\S+)"/, 'width="$1" height="$2" $&');
}

/**
 * Creates a symbol. Its name either starts with the size ("24-heart") or is followed by it
 * ("nav-home:48").
 */
async function symbolOf(entry, drawing) {
  const [name, size = /^\d+/.exec(name)?.[0]] = entry.split(':');
  const color = Object.keys(colors).find((ending) => name.endsWith(`-${ending}`));
  const svg = await draw(drawing, size, colors[color]);
  return svg
    .replace(/^<svg xmlns="[^"]*"/, `<symbol id="${name}"`)
    .replace(/<\/svg>$/, '</symbol>');
}

const names = JSON.parse(await readFile(new URL('names.json', here), 'utf8'));
const symbols = [];
for (const [drawing, list] of Object.entries(names)) {
  for (const entry of list.split(' ')) symbols.push(await symbolOf(entry, drawing));
}
const sprite = `<svg xmlns="http://www.w3.org/2000/svg">\n${symbols.join('\n')}\n</svg>\n`;
await writeFile(new URL('images/sprite.svg', assets), sprite);
console.log(`sprite.svg: ${symbols.length} symbols, ${(sprite.length / 1000).toFixed(1)} kB`);

for (const [path, ...drawing] of files) {
  const file = new URL(path, assets);
  await mkdir(new URL('.', file), { recursive: true });
  await writeFile(file, withSize(await draw(...drawing)));
}
