/**
 * For the joiner of scripts: browsers may never ask again for a module that they have once failed to
 * load. So the app imports a script only when that has arrived, with all that it imports itself: the
 * browser then finds them in its cache. What gets lost is fetched again with the next tap.
 */
export const arrivedFirst = {
  name: 'arrived-first',
  renderChunk: (code) => code.replace(/\bimport\((?=["'`]\.\/)/g, 'window.importArrived('),
};

/**
 * For the page itself. What it begins with, the scripts in `early`, comes sooner without this, and where
 * one is lost, the page offers to load all of it anew.
 */
export const importArrived = `
  const imports = Object.fromEntries(early.map((file) => ['./' + file, []]));
  const importsOf = (script) =>
    (imports[script] ??= fetch(script)
      .then((answer) => (answer.ok ? answer.text() : Promise.reject()))
      .then((code) => Array.from(code.matchAll(/(?:from|import)"(\\.\\/[\\w-]+\\.js)"/g), ([, name]) => name))
      .catch(() => {
        delete imports[script];
        // In the browser's own words, by which LostCode knows it.
        throw new TypeError('Failed to fetch dynamically imported module: ' + script);
      }));
  const arrival = async (script, known = new Set()) => {
    if (known.has(script)) return;
    known.add(script);
    await Promise.all((await importsOf(script)).map((name) => arrival(name, known)));
  };
  window.importArrived = async (script) => {
    await arrival(script);
    return import(script);
  };`;
