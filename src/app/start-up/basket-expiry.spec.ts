import { TestBed } from '@angular/core/testing';
import { openApi } from '../../api/testing/play-api';
import { Basket } from '../../core/basket/basket';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { BasketExpiry } from './basket-expiry';

it('a bag that nobody has touched for a day is gone when the phone wakes up', async () => {
  openApi({});
  const store = TestBed.inject(StoreHandle);
  const watching = TestBed.inject(BasketExpiry).watch.subscribe();
  store.dispatch(setBasket(new Basket({ id: 'bag-1' })));
  const bag = () => store.getValue().appState.basket;

  const wakeUpAfter = async (hours: number) => {
    clock.set(clock.now() + hours * 60 * 60 * 1000);
    document.dispatchEvent(new Event('visibilitychange'));
    await new Promise((resolve) => setTimeout(resolve, 20));
  };
  await wakeUpAfter(23);
  expect(bag()).toBeDefined();
  await wakeUpAfter(1);
  await vi.waitFor(() => expect(bag()).toBeUndefined());
  watching.unsubscribe();
  clock.reset();
});
