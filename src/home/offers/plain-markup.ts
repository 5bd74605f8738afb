import { escapeHtml } from '../../core/texts/escape-html';

const kept = ['B', 'I', 'BR'];
const withoutText = ['SCRIPT', 'STYLE', 'TEMPLATE', 'NOSCRIPT', 'IFRAME', 'TITLE', 'TEXTAREA'];

/** Sanitizes external HTML: keeps only text, bold, italic and line breaks. */
export function plainMarkup(markup: string): string {
  // A separate document doesn't run scripts or load images.
  return markupOf(new DOMParser().parseFromString(markup, 'text/html').body);
}

function markupOf(parent: Node): string {
  return [...parent.childNodes].map(markupOfNode).join('');
}

function markupOfNode(node: Node): string {
  const name = node.nodeName.toUpperCase();
  if (node.nodeType === Node.TEXT_NODE) return escapeHtml(node.textContent ?? '');
  if (node.nodeType !== Node.ELEMENT_NODE || withoutText.includes(name)) return '';
  if (name === 'BR') return '<br>';
  const inner = markupOf(node);
  return kept.includes(name) ? `<${name.toLowerCase()}>${inner}</${name.toLowerCase()}>` : inner;
}
