import { readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

/** Where most guests come in, by address, and the files that the page there begins with. */
const entrances = {
  '^/(home(/guest)?/?)?$': ['src/home/home.routes.ts'],
  '^/(order|location)/?$': ['src/locations/finder.routes.ts'],
  '^/location/.+/menu': [
    'src/locations/location.routes.ts',
    'src/menu/menu.routes.ts',
    'src/app/start-up/menu-ahead.ts',
  ],
};

/** Lets the browser fetch the scripts of the first page beside the first bundle, not after it. */
export async function preloadFirstPage(folder) {
  const stats = path.join(folder, 'stats.json');
  const { outputs } = JSON.parse(await readFile(stats, 'utf8'));
  await rm(stats);

  const main = Object.keys(outputs).find((script) => /^main-.*\.js$/.test(script));
  const first = withImports([main]);
  const scripts = Object.entries(entrances).map(([address, sources]) => {
    const needed = withImports(sources.map(scriptOf));
    return [address, [...needed].filter((script) => !first.has(script))];
  });

  // Chromium then compiles it while it arrives, in place of each function when the page needs it.
  const script = path.join(folder, main);
  await writeFile(script, `//# allFunctionsCalledOnLoad\n${await readFile(script, 'utf8')}`);

  const page = path.join(folder, 'index.html');
  const html = await readFile(page, 'utf8');
  await writeFile(
    page,
    html.replace('</body>', () => `<script>${preload(scripts)}</script></body>`),
  );

  function scriptOf(source) {
    const found = Object.keys(outputs).find((script) => outputs[script].inputs[source]);
    if (!found) throw new Error(`No script holds ${source}, which tools/preload.mjs names.`);
    return found;
  }

  function withImports(scripts) {
    const all = new Set(scripts);
    for (const script of all) {
      for (const { path, kind } of outputs[script].imports) {
        if (kind === 'import-statement' && outputs[path]) all.add(path);
      }
    }
    return all;
  }
}

function preload(scripts) {
  return `for (const [address, files] of ${JSON.stringify(scripts)})
  if (new RegExp(address).test(location.pathname))
    for (const href of files)
      document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));`;
}
