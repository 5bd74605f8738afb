import { libraryEnvironment } from '../config/environment';
import { loadCipher } from '../encryption/cipher';

await loadCipher();

// jsdom has no media queries. Tests run as on a phone without special preferences.
Object.assign(globalThis, { matchMedia: () => ({ matches: false }) });

// jsdom has no layout, so elements never change their size, and can't be scrolled to.
class ResizeObserver {
  observe() {}
  disconnect() {}
}
Object.assign(globalThis, { ResizeObserver });
Element.prototype.scrollIntoView = () => undefined;

// Test machines can be slow, so waiting has a long timeout.
const { waitFor } = vi;
vi.waitFor = (check, options = 10_000) => waitFor(check, options);

// Test files share modules and the browser. Reset the configuration and what the UI framework
// detected.
const configuration = { ...libraryEnvironment };

afterEach(() => {
  Object.assign(libraryEnvironment, configuration);
  Object.assign(globalThis, { Ionic: undefined });
});
