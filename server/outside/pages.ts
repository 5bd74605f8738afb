/** Renders a plain page for an external site, with a heading and links. */
export function renderPage(title: string, links: { text: string; href: string }[]): string {
  // Both values are escaped, since a quote in `href` would end the attribute early.
  const list = links.map(({ text, href }) => `<a href="${escape(href)}">${escape(text)}</a>`);
  return `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <title>${escape(title)}</title>
  <style>
    body { font: 18px system-ui; max-width: 24em; margin: 15vh auto; padding: 0 1em; }
    a { display: block; margin: 0.75em 0; padding: 0.75em 1em; border: 1px solid; border-radius: 2em; }
  </style>
  <h1>${escape(title)}</h1>
  ${list.join('\n  ')}
</html>`;
}

function escape(text: string): string {
  // Replaces all five characters in one pass, so the ampersands that it writes are not escaped
  // again. "A & B" becomes "A &#38; B".
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
