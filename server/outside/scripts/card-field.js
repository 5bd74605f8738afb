/* global document */

/** Draws a plain input where the real card-entry script would insert an iframe. */
export function drawField(place, { label, style = '', autocomplete }) {
  const input = document.createElement('input');
  Object.assign(input, { type: 'tel', placeholder: label, autocomplete });
  input.setAttribute('aria-label', label);
  input.style.cssText = `width: 100%; border: 0; outline: 0; background: none; font: inherit; ${style}`;
  place?.replaceChildren(input);
  return input;
}
