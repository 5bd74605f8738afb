// Writes the icon sprite from the drawings beside this file. names.json says which symbols show
// which drawing.
import { existsSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import pathKitInit from 'pathkit-wasm/bin/pathkit.js';
import { optimize } from 'svgo';

const here = new URL('.', import.meta.url);
const assets = new URL('../../src/assets/', here);
const wasmFile = createRequire(import.meta.url).resolve('pathkit-wasm/bin/pathkit.wasm');
const pathKit = await pathKitInit({ wasmBinary: await readFile(wasmFile) });

/** The line keeps its weight on the screen, whatever size the drawing has. */
const lineWidths = { 8: 1.5, 12: 1.5, 16: 1.5, 24: 1.5, 32: 1.75, 48: 2 };

const colours = {
  'yellow-dark': '#b08d0c',
  yellow: '#e2c100',
  red: '#a50e3b',
  success: '#025d4c',
  disabled: '#6e93aa',
  white: '#fff',
};

async function symbolOf(name, drawing) {
  const svg = await iconOf(name, drawing);
  return svg
    .replace(/^<svg xmlns="[^"]*"/, `<symbol id="${name}"`)
    .replace(/<\/svg>$/, '</symbol>');
}

async function iconOf(name, drawing) {
  const size = Number(
    /^\d+/.exec(name)?.[0] ??
      (/^(nav-|facebook|instagram|tiktok|x-tw|plays|App)/.test(name) ? 48 : 24),
  );
  const own = new URL(`${size}/${drawing}.svg`, here);
  const source = await readFile(existsSync(own) ? own : new URL(`24/${drawing}.svg`, here), 'utf8');
  const colour = Object.keys(colours).find((ending) => name.endsWith(`-${ending}`));
  const { data } = optimize(source, {
    floatPrecision: 2,
    plugins: [
      { name: 'convertShapeToPath', params: { convertArcs: true } },
      fitTo(size),
      cutHoles,
      'preset-default',
    ],
  });
  return colour ? data.replaceAll('currentColor', colours[colour]) : data;
}

/** Scales a drawing to its size without thinning its line. */
function fitTo(size) {
  let scale = 1;
  return {
    name: 'fitTo',
    fn: () => ({
      element: {
        enter(node) {
          const { attributes } = node;
          if (node.name === 'svg') {
            scale = size / Number(attributes.viewBox.split(' ')[2]);
            attributes.viewBox = `0 0 ${size} ${size}`;
            attributes['stroke-width'] = String(lineWidths[size] / scale);
          } else if (scale !== 1) {
            attributes.transform = `scale(${scale})`;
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
        const width = Number(node.attributes['stroke-width']);
        const whole = pathKit.NewPath();
        let transform;
        for (const part of node.children.filter(({ type }) => type === 'element')) {
          const { d, fill = 'none', stroke = 'currentColor' } = part.attributes;
          transform = part.attributes.transform;
          const operation = isWhite(part) ? pathKit.PathOp.DIFFERENCE : pathKit.PathOp.UNION;
          if (fill !== 'none') whole.op(pathKit.FromSVGString(d), operation);
          if (stroke !== 'none') whole.op(outlineOf(d, width), operation);
        }
        const attributes = { d: whole.toSVGString(), fill: 'currentColor', stroke: 'none' };
        if (transform) attributes.transform = transform;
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

const names = JSON.parse(await readFile(new URL('names.json', here), 'utf8'));
const symbols = [];
for (const [drawing, list] of Object.entries(names)) {
  for (const name of list.split(' ')) symbols.push(await symbolOf(name, drawing));
}
const sprite = `<svg xmlns="http://www.w3.org/2000/svg">\n${symbols.join('\n')}\n</svg>\n`;
await writeFile(new URL('images/sprite.svg', assets), sprite);
console.log(`sprite.svg: ${symbols.length} symbols, ${(sprite.length / 1000).toFixed(1)} kB`);
