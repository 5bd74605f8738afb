/**
 * Keeps the page up to date while the browser translates it. Translators replace text nodes by
 * `<font>` elements, but Angular keeps changing the text nodes. This puts a text node back when it
 * changes, and the browser can translate it again.
 */
export function watchTranslatedTexts(): void {
  const translations = new WeakMap<Node, Element>();
  const observer = new MutationObserver((changes) => {
    for (const change of changes) {
      if (change.type === 'characterData') {
        const text = change.target;
        // Some translators keep the text node, inside of the `<font>` element.
        if (!text.parentNode) translations.get(text)?.replaceWith(text);
        continue;
      }
      for (const text of change.removedNodes) {
        if (!(text instanceof Text)) continue;
        // Some translators insert the translation first, and then remove the text.
        const { addedNodes, previousSibling, nextSibling } = change;
        const translation = [addedNodes[0], previousSibling, nextSibling].find(isFont);
        if (!translation) continue;
        translations.set(text, translation);
        observer.observe(text, { characterData: true });
      }
    }
  });
  observer.observe(document.body, { childList: true, subtree: true });
}

function isFont(node: Node | null | undefined): node is Element {
  return node?.nodeName === 'FONT';
}
