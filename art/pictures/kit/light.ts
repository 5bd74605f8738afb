// The light of all pictures: soft, warm, from the upper left.
import { define, round } from './svg.ts';

const azimuth = 235;
const sharpness = 30;

interface Surface {
  /** How far the edges are rounded. */
  soft?: number;
  /** Height of the surface's middle above its edges. */
  height?: number;
  /** Strength of the surface's texture, from 0 to 1, and its frequency. */
  grain?: number;
  fine?: number | string;
  /** Strength of highlights. */
  shine?: number;
  /** Length of the shadow. */
  cast?: number;
  seed?: number;
}

/** Makes a flat drawing look three-dimensional, with light, highlights and a shadow. */
export function lit(surface: Surface, ...parts: string[]): string {
  return `<g filter="${body(surface)}">${parts.join('')}</g>`;
}

function body({
  soft = 4,
  height = 5,
  grain = 0,
  fine = 0.08,
  shine = 0,
  cast = 3,
  seed = 1,
}: Surface): string {
  // Wide, gentle slopes show visible steps of gray. Blurring the light hides them.
  const even = (least: number) => round(Math.max(least, soft * 0.2));
  const rough = grain
    ? `<feTurbulence type="fractalNoise" baseFrequency="${fine}" numOctaves="3" seed="${seed}"/>
       <feColorMatrix values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 1.5 0 0 0 -.25" result="noise"/>
       <feComposite in="form" in2="noise" operator="arithmetic" k1="${grain}" k2="${1 - grain / 2}"/>
       <feGaussianBlur stdDeviation=".5" result="form"/>`
    : '';
  // Flat areas reflect some light, too. Subtract it, or everything looks milky.
  const level = round(shine * Math.cos(((90 - 52) / 2) * (Math.PI / 180)) ** sharpness);
  const gloss = shine
    ? `<feSpecularLighting in="form" surfaceScale="${height}" specularConstant="${shine}" specularExponent="${sharpness}" lighting-color="#fffaf0"><feDistantLight azimuth="${azimuth}" elevation="52"/></feSpecularLighting>
       <feGaussianBlur stdDeviation="${even(0.5)}" result="gloss"/>
       <feComposite in="shaded" in2="gloss" operator="arithmetic" k2="1" k3="1" k4="${-level}" result="shaded"/>`
    : '';
  const shadow = cast
    ? `<feGaussianBlur in="SourceAlpha" stdDeviation="${cast * 0.7}"/>
       <feOffset dx="${cast * 0.45}" dy="${cast}"/>
       <feColorMatrix values="0 0 0 0 .29 0 0 0 0 .13 0 0 0 0 .05 0 0 0 .5 0" result="shadow"/>
       <feMerge><feMergeNode in="shadow"/><feMergeNode in="thing"/></feMerge>`
    : '';
  // Flat areas get a middle gray, so light can brighten and darken them equally. Shadows are tinted
  // brown, highlights cream.
  return define(
    `<filter x="-30%" y="-30%" width="160%" height="170%" color-interpolation-filters="sRGB">
      <feGaussianBlur in="SourceAlpha" stdDeviation="${soft}" result="wide"/>
      <feGaussianBlur in="SourceAlpha" stdDeviation="${soft / 3}" result="narrow"/>
      <feComposite in="wide" in2="narrow" operator="arithmetic" k2=".7" k3=".3" result="form"/>
      ${rough}
      <feDiffuseLighting in="form" surfaceScale="${height}" diffuseConstant=".653" lighting-color="#fff"><feDistantLight azimuth="${azimuth}" elevation="50"/></feDiffuseLighting>
      <feGaussianBlur stdDeviation="${even(0.8)}"/>
      <feComponentTransfer result="light"><feFuncR type="table" tableValues=".2 .5 .86"/><feFuncG type="table" tableValues=".09 .5 .8"/><feFuncB type="table" tableValues=".06 .5 .7"/></feComponentTransfer>
      <feBlend in="light" in2="SourceGraphic" mode="hard-light" result="shaded"/>
      ${gloss}
      <feComposite in="shaded" in2="SourceAlpha" operator="in" result="thing"/>
      ${shadow}
    </filter>`.replace(/\n\s*/g, ''),
  );
}

interface Patches {
  fine?: number | string;
  /** Share of the surface, from 0 to 1. */
  amount?: number;
  /** Sharpness: 1 for clouds, 10 for spots with a clear edge. */
  edge?: number;
  opacity?: number;
  seed?: number;
}

/**
 * Adds irregular patches of a color to the parts, such as browned dough, crumbs, crust or wood
 * grain.
 */
export function mottled(
  color: string,
  { fine = 0.05, amount = 0.5, edge = 4, opacity = 1, seed = 1 }: Patches,
  ...parts: string[]
): string {
  // The noise has most of its values around 0.5. Values above the threshold stay visible.
  const level = 0.5 + (0.5 - amount) * 0.5;
  const filter = define(
    `<filter x="-25%" y="-25%" width="150%" height="150%" color-interpolation-filters="sRGB"><feTurbulence type="fractalNoise" baseFrequency="${fine}" numOctaves="4" seed="${seed}"/><feColorMatrix values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 ${edge} 0 0 0 ${0.5 - edge * level}" result="n"/><feFlood flood-color="${color}" flood-opacity="${opacity}"/><feComposite in2="n" operator="in"/><feComposite in2="SourceAlpha" operator="in"/></filter>`,
  );
  return `<g filter="${filter}">${parts.join('')}</g>`;
}

export function blurred(by: number, ...parts: string[]): string {
  const filter = define(
    `<filter x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="${by}"/></filter>`,
  );
  return `<g filter="${filter}">${parts.join('')}</g>`;
}

/** Merges nearby shapes of one color, like thick sauce. */
export function melted(by: number, ...parts: string[]): string {
  const filter = define(
    `<filter x="-20%" y="-20%" width="140%" height="140%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="${by}"/><feColorMatrix values="1 0 0 0 0 0 1 0 0 0 0 0 1 0 0 0 0 0 14 -6.5"/></filter>`,
  );
  return `<g filter="${filter}">${parts.join('')}</g>`;
}
