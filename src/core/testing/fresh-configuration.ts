import { libraryEnvironment } from '../config/environment';
import { loadCipher } from '../encryption/cipher';

await loadCipher();

// The played browser knows no media queries; here it is a phone without wishes of its own.
Object.assign(globalThis, { matchMedia: () => ({ matches: false }) });

// jsdom has no layout, so elements never change their size, and can't be scrolled to.
class ResizeObserver {
  observe() {}
  disconnect() {}
}
Object.assign(globalThis, { ResizeObserver });
Element.prototype.scrollIntoView = () => undefined;

// Machines that test have other things to do, too: what is waited for gets time enough.
const { waitFor } = vi;
vi.waitFor = (check, options = 10_000) => waitFor(check, options);

// Test files share their modules and the played browser: what one sets in the configuration must not
// reach the next, nor what the framework has found out about the browser there.
const configuration = { ...libraryEnvironment };

afterEach(() => {
  Object.assign(libraryEnvironment, configuration);
  Object.assign(globalThis, { Ionic: undefined });
});
