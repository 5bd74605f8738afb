import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';

/** Prints what `script-src` needs in a content security policy to allow a page's inline scripts. */
export async function printScriptHashes(file) {
  const hashes = scriptHashesOf(await readFile(file, 'utf8'));
  console.log(`\nHashes for the content security policy:\n\n  ${hashes}`);
}

export function scriptHashesOf(page) {
  const scripts = page.matchAll(/<script>([^]*?)<\/script>/g);
  return Array.from(scripts, ([, code]) => {
    const hash = createHash('sha256').update(code).digest('base64');
    return `'sha256-${hash}'`;
  }).join(' ');
}
