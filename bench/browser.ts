import '@angular/compiler';

const page = Object.assign(new EventTarget(), { hasFocus: () => true });
const items = new Map<string, string>();

/** Globals that the app's core expects from the build and the browser. */
Object.assign(globalThis, {
  DEPLOYMENT_SETTINGS: {},
  location: { origin: 'http://localhost' },
  document: page,
  addEventListener: page.addEventListener.bind(page),
  dispatchEvent: page.dispatchEvent.bind(page),
});
// Replaces the `localStorage` of newer Node versions, which needs a file.
Object.defineProperty(globalThis, 'localStorage', {
  value: {
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, text: string) => items.set(key, text),
  },
});
