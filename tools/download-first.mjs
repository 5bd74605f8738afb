/**
 * Bundler plugin for reliable lazy imports. If a module fails to load, some browsers never request
 * it again. So the app first downloads a script and all its static imports, and then imports it
 * from the browser's cache. After a failure, the next tap retries the download.
 */
export const downloadFirst = {
  name: 'download-first',
  renderChunk: (code) => code.replace(/\bimport\((?=["'`]\.\/)/g, 'window.importWhenDownloaded('),
};

/**
 * Inline code for the page that defines the function for these imports. It doesn't cover the
 * scripts in `early`, which load before it's used. If one of those fails, the page offers to
 * reload.
 *
 * Each import fails after 30 seconds. Downloads are aborted only if no data has arrived for 20
 * seconds. Slow ones continue, so the next tap has less to wait for.
 */
export const importWhenDownloaded = `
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
  // ChunkLoadErrors recognizes the browser's own error message.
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
  window.importWhenDownloaded = (script) =>
    new Promise((resolve, reject) => {
      setTimeout(() => reject(lost(script)), 30000);
      // WebKit ignores <base> in the imports of inline scripts.
      arrival(script).then(() => import(new URL(script, document.baseURI))).then(resolve, reject);
    });`;
