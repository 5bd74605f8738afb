import { openScreen } from '../../shared/testing/open-screen';
import { FavoriteNameComponent } from './favorite-name.component';

it("a favorite's name can't be blank", async () => {
  const names: (string | undefined)[] = [];
  const window = await openScreen(FavoriteNameComponent, { close: (name) => names.push(name) });

  await window.press('Name Favorite');
  expect(window.text()).toContain('Order Name is required');
  await window.fill('Order Name', '  ');
  await window.press('Name Favorite');
  expect(names).toEqual([]);

  await window.fill('Order Name', ' Sunday usual ');
  await window.press('Name Favorite');
  expect(names).toEqual(['Sunday usual']);
});
