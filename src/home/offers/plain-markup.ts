import { escapeHtml } from '../../core/texts/escape-html';

const kept = ['B', 'I', 'BR'];
const withoutText = ['SCRIPT', 'STYLE', 'TEMPLATE', 'NOSCRIPT', 'IFRAME', 'TITLE', 'TEXTAREA'];

/** Markup from outside, with nothing left of it but bold, italic and line breaks. */
export function plainMarkup(markup: string): string {
  // A document of its own neither runs scripts nor loads pictures.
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
