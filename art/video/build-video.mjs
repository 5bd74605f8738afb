// Records two animations as a video for the home page of the local platform: a loop of four
// seconds.
/* global document, window, MediaRecorder, requestAnimationFrame */
import { readFile, writeFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';

const root = new URL('../../', import.meta.url);
const read = (path) => readFile(new URL(path, root), 'utf8');

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
});
const page = await browser.newPage();
await page.addScriptTag({
  content: await read('node_modules/lottie-web/build/player/lottie_canvas.js'),
});

const film = await page.evaluate(
  async ([sun, avocado]) => {
    const seconds = 4;
    const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 640 });
    const context = canvas.getContext('2d');

    const open = (data, size) => {
      const own = Object.assign(document.createElement('canvas'), { width: size, height: size });
      const animation = window.lottie.loadAnimation({
        renderer: 'canvas',
        autoplay: false,
        animationData: JSON.parse(data),
        rendererSettings: { context: own.getContext('2d'), clearCanvas: true },
      });
      return (share, x, y) => {
        animation.goToAndStop(share * animation.totalFrames, true);
        context.drawImage(own, x - size / 2, y - size / 2);
      };
    };
    const drawSun = open(sun, 1500);
    const drawAvocado = open(avocado, 460);

    const draw = (share) => {
      context.fillStyle = '#f7f0e7';
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.globalAlpha = 0.35;
      drawSun(share, 640, 330);
      context.globalAlpha = 1;
      drawAvocado(share, 640, 330);
    };

    draw(0);
    const recorder = new MediaRecorder(canvas.captureStream(25), {
      mimeType: 'video/webm;codecs=vp9',
      videoBitsPerSecond: 600_000,
    });
    const parts = [];
    recorder.ondataavailable = ({ data }) => parts.push(data);
    const stopped = new Promise((resolve) => (recorder.onstop = resolve));

    recorder.start();
    const start = performance.now();
    await new Promise((resolve) => {
      const step = () => {
        const share = (performance.now() - start) / 1000 / seconds;
        if (share >= 1) return resolve();
        draw(share);
        requestAnimationFrame(step);
      };
      step();
    });
    recorder.stop();
    await stopped;
    return [...new Uint8Array(await new Blob(parts).arrayBuffer())];
  },
  [
    await read('src/assets/lottie/sunburst-lottie.json'),
    await read('src/assets/lottie/avocado-lottie.json'),
  ],
);

await writeFile(new URL('server/content/pictures/morning.webm', root), Buffer.from(film));
await browser.close();
