/* global document */

/** Draws a field in a frame, as the real card-entry scripts do. Only some frames have a height. */
export async function drawField(place, { label, style = '', autocomplete, height = '' }) {
  const frame = document.createElement('iframe');
  Object.assign(frame, { title: label, srcdoc: '<body style="margin: 0"><input>' });
  frame.style.height = height;
  const loaded = new Promise((resolve) => (frame.onload = resolve));
  place?.replaceChildren(frame);
  await loaded;
  const input = frame.contentDocument.querySelector('input');
  Object.assign(input, { type: 'tel', placeholder: label, autocomplete });
  input.setAttribute('aria-label', label);
  input.style.cssText = `box-sizing: border-box; width: 100%; border: 0; outline: 0; background: none; ${style}`;
  return input;
}
