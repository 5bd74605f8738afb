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
 *
 * No import takes longer than 30 seconds. When nothing has arrived for 20 seconds, the downloads count as
 * lost. Those that are only slow go on, so the next tap has less to wait for.
 */
export const importArrived = `
  const imports = Object.fromEntries(early.map((file) => ['./' + file, []]));
  let stop, timer;
  const keepWaiting = () => {
    stop ??= new AbortController();
    clearTimeout(timer);
    timer = setTimeout(() => {
      stop.abort();
      stop = undefined;
    }, 20000);
  };
  const download = async (script) => {
    keepWaiting();
    const answer = await fetch(script, { signal: stop.signal });
    if (!answer.ok) throw answer.status;
    const watch = new TransformStream({
      transform(part, rest) {
        keepWaiting();
        rest.enqueue(part);
      },
    });
    return new Response(answer.body.pipeThrough(watch)).text();
  };
  // In the browser's own words, by which ChunkLoadErrors knows it.
  const lost = (script) => new TypeError('Failed to fetch dynamically imported module: ' + script);
  const importsOf = (script) =>
    (imports[script] ??= download(script)
      .then((code) => Array.from(code.matchAll(/(?:from|import)"(\\.\\/[\\w-]+\\.js)"/g), ([, name]) => name))
      .catch(() => {
        delete imports[script];
        throw lost(script);
      }));
  const arrival = async (script, known = new Set()) => {
    if (known.has(script)) return;
    known.add(script);
    await Promise.all((await importsOf(script)).map((name) => arrival(name, known)));
  };
  window.importArrived = (script) =>
    new Promise((resolve, reject) => {
      setTimeout(() => reject(lost(script)), 30000);
      arrival(script).then(() => import(script)).then(resolve, reject);
    });`;
