import { withRetry } from '../with-retry';

/**
 * What a user has saved, after a change of it. When that did not work, the list tells whether it is made
 * all the same: the answer can have got lost, now or at an earlier try, and another device can have been
 * faster.
 */
export async function changedList<List>(
  change: Promise<unknown>,
  read: () => Promise<List>,
  isMade: (list: List) => boolean,
): Promise<List> {
  try {
    await change;
  } catch (failure) {
    const list = await withRetry(read).catch(() => undefined);
    if (!list || !isMade(list)) throw failure;
    return list;
  }
  return read();
}
