import { TestBed } from '@angular/core/testing';
import { Order } from '../core/order/order';
import { clock } from '../core/time/clock';
import { RecentService } from './recent.service';

describe('the recent orders to show', () => {
  beforeEach(() => clock.set(Date.parse('2026-06-10T14:00:00Z')));
  afterEach(() => clock.reset());

  const placed = (month: string, count: number) =>
    Array.from({ length: count }, () => new Order({ timeplaced: `2026${month}10 09:00` }));

  it.each([
    { orders: [...placed('06', 4), ...placed('02', 2)], shown: 4 },
    { orders: placed('02', 6), shown: 0 },
    { orders: placed('02', 7), shown: 5 },
  ])('are the first $shown of $orders.length', ({ orders, shown }) => {
    expect(TestBed.inject(RecentService).ordersToShow(orders)).toEqual(orders.slice(0, shown));
  });
});
