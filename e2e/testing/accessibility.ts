import { expect, Page } from '@playwright/test';
import type { AxeResults } from 'axe-core';
import { createRequire } from 'node:module';

const axe = createRequire(import.meta.url).resolve('axe-core');

/** Fails if axe finds serious problems, or landmarks with the same name. */
export async function expectAccessible(page: Page): Promise<void> {
  await page.addScriptTag({ path: axe });
  // During a page transition, both pages are visible for a moment.
  await expect.poll(() => findProblems(page)).toEqual([]);
}

async function findProblems(page: Page): Promise<string[]> {
  const { violations } = await page.evaluate(() =>
    (window as unknown as { axe: { run(): Promise<AxeResults> } }).axe.run(),
  );
  return violations
    .filter(
      ({ id, impact }) => impact === 'serious' || impact === 'critical' || id === 'landmark-unique',
    )
    .map(({ id, nodes }) => `${id}: ${nodes.map(({ target }) => target.join(' ')).join(', ')}`);
}
