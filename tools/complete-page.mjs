import { replaceTexts } from './replace-texts.mjs';

/** Sets the brand's name and URL in index.html, and keeps its styles from delaying the first screen. */
export async function completePage(page, { vendorName, frontendBaseUrl }) {
  const url = escape(frontendBaseUrl);
  const picture = '<meta property="og:image" content="';
  await replaceTexts(page, {
    Mornvale: escape(vendorName),
    '"https://order.mornvale.example"': `"${url}"`,
    // Apps that preview a shared link load the picture from outside, so they need its whole URL.
    [picture]: picture + url,
    // The first screen has its own styles. src/main.ts applies these.
    '<link rel="stylesheet"': '<link rel="stylesheet" media="print"',
  });
}

const escape = (text) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;');
