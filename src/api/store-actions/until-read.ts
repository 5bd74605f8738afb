import { setBagNews } from '../../core/state/app-state/app-state.actions';
import type { UnreadNews } from '../../core/state/app-state/app-state';
import type { StoreHandle } from '../../core/state/root-state';

/**
 * Keeps news of the bag while a guest is told, or what they tell of is under way: who loads the page
 * anew meanwhile reads them afterwards.
 */
export async function untilRead<Answer>(
  store: StoreHandle,
  news: UnreadNews,
  tell: () => Promise<Answer>,
): Promise<Answer> {
  const others = () => store.getValue().appState.bagNews?.filter(({ text }) => text !== news.text);
  store.dispatch(setBagNews([...(others() ?? []), news]));
  try {
    return await tell();
  } finally {
    store.dispatch(setBagNews(others()));
  }
}
