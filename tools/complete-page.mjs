import { readFile, writeFile } from 'node:fs/promises';

/** Completes index.html: whose page it is, also where a link to it is shared, and when its styles hold. */
export async function completePage(page, { vendorName, frontendBaseUrl }) {
  const html = await readFile(page, 'utf8');
  await writeFile(
    page,
    html
      .replaceAll('Mornvale', () => escape(vendorName))
      .replace(
        /(<meta property="og:url" content=")[^"]*/,
        (_, tag) => tag + escape(frontendBaseUrl),
      )
      // Whoever shows a shared link asks for the picture from elsewhere.
      .replace(/(<meta property="og:image" content=")/, (tag) => tag + escape(frontendBaseUrl))
      // They would hold up the first screen, which has its own: src/main.ts lets them hold.
      .replace('<link rel="stylesheet"', '$& media="print"'),
  );
}

const escape = (text) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;');
