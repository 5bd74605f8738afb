// Draws the first frame of an animation as an SVG.
/* global document, window, XMLSerializer */
import { chromium } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import { optimize } from 'svgo';

const player = new URL(
  '../../node_modules/lottie-web/build/player/lottie_light.min.js',
  import.meta.url,
);

/**
 * Lets the Lottie player draw the animation in a headless browser, so the still matches what that
 * player renders. `CHROMIUM_PATH` overrides the path of the browser.
 */
export async function drawFirstFrame(animation) {
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
  });
  const page = await browser.newPage();
  await page.addScriptTag({ content: await readFile(player, 'utf8') });
  // The function runs inside the page and can't reach variables of this module, so the animation
  // is handed over as an argument.
  const svg = await page.evaluate((animationData) => {
    const container = document.body;
    // Without `autoplay` the player stays on the first frame.
    window.lottie.loadAnimation({ container, animationData, renderer: 'svg', autoplay: false });
    return new XMLSerializer().serializeToString(container.querySelector('svg'));
  }, animation);
  await browser.close();
  return optimize(svg, { multipass: true, floatPrecision: 1 }).data;
}
