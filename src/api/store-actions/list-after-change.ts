import { withRetry } from '../with-retry';

/**
 * Waits for a change and returns the new list. If the change fails, the list shows whether it was
 * made anyway: the response may have been lost, or another device may have been faster.
 */
export async function listAfterChange<List>(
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
