import { addDish, expect, fillInCard, test } from './testing/test.ts';

/**
 * Translates the page as browsers do: replaces each text, and each new one, by `<font>` elements.
 * Runs in the page.
 */
function translatePage(): void {
  const skipped = 'font, script, style, textarea, [translate=no]';
  const translate = () => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const texts: Text[] = [];
    // Collects the texts first, as replacing the walker's current node would detach it and end the
    // walk.
    while (walker.nextNode()) texts.push(walker.currentNode as Text);
    for (const text of texts) {
      // Skipping what is inside a `font` ends the cycle: each replacement is a change that calls
      // the observer again.
      if (!text.data.trim() || text.parentElement?.closest(skipped)) continue;
      const [outer, inner] = [document.createElement('font'), document.createElement('font')];
      inner.textContent = `«${text.data.trim()}»`;
      outer.append(inner);
      text.replaceWith(outer);
    }
  };
  const changes = { childList: true, characterData: true, subtree: true };
  new MutationObserver(translate).observe(document, changes);
}

test('a page that the browser translates shows what the guest changes', async ({
  page,
  topPage,
}) => {
  await page.addInitScript(translatePage);
  await page.goto('/location/market-street/menu/sides');
  await addDish(page, 'Bacon');
  await page.getByRole('link', { name: 'My Bag' }).filter({ hasText: '1' }).click();

  const time = topPage.locator('.fact', { hasText: 'Order Time' }).locator('strong');
  await expect(time).toHaveText(/^«ASAP/);
  await topPage.getByRole('button', { name: 'Order Time' }).click();
  await page.getByRole('button', { name: 'Select time for' }).first().click();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(time).toHaveText(/AM»$/);

  await topPage.getByRole('button', { name: /Checkout/ }).click();
  await topPage.getByRole('button', { name: 'Place Order' }).click();
  const error = topPage.getByText('Card number is required');
  await expect(error).toHaveText('«Card number is required»');
  await fillInCard(topPage);
  await expect(error).toBeHidden();
});
