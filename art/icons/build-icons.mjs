// Writes the icon sprite and the single icon files from the drawings beside this script.
//
// names.json says which symbols show which drawing. A drawing lies in the folder of its size in
// pixels; sizes without a drawing of their own take the nearest one. What lies in brand/ has its
// own size and colours.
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

/** Symbols whose name ends so do not take the colour of the text around them. */
const colours = {
  'yellow-dark': '#b08d0c',
  yellow: '#e2c100',
  red: '#a50e3b',
  success: '#025d4c',
  disabled: '#6e93aa',
  primary: nautical,
  white: '#fff',
};

const tabs = { home: 'nav-home', order: 'cart', menu: 'nav-menu', waitlist: 'nav-waitlist' };

/** Pictures outside the sprite: file, drawing, size and colour. */
const files = [
  // A toast draws its icon in the page, so that one keeps the colour of the text.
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

/** The line keeps its weight on the screen, whatever size the drawing has. */
const lineWidths = { 8: 1.5, 12: 1.5, 16: 1.5, 24: 1.5, 32: 1.75, 48: 2 };

async function draw(drawing, size, colour = 'currentColor') {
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
  return data.replaceAll('currentColor', colour);
}

/** Scales a drawing without thinning its line. */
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

/** White parts of a solid icon become holes: the ground shows through them. */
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

/** A page that gives a picture no size shows it at its own. */
function withSize(svg) {
  return svg.replace(/viewBox="0 0 (\S+) (\S+)"/, 'width="$1" height="$2" $&');
}

/** A symbol's name starts with its size, or the size stands behind it: "24-heart", "nav-home:48". */
async function symbolOf(entry, drawing) {
  const [name, size = /^\d+/.exec(name)?.[0]] = entry.split(':');
  const colour = Object.keys(colours).find((ending) => name.endsWith(`-${ending}`));
  const svg = await draw(drawing, size, colours[colour]);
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
