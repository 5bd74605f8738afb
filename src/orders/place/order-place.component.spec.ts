import { TestBed } from '@angular/core/testing';
import { Order } from '../../core/order/order';
import { provideAppStore } from '../../core/state/provide-app-store';
import { aRestaurant, openOn } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { openScreen } from '../../shared/testing/open-screen';
import { OrderPlaceComponent } from './order-place.component';

describe('the place of an order', () => {
  beforeEach(() => {
    clock.set(Date.parse('2026-03-10T14:00:00Z'));
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
  });
  afterEach(() => clock.reset());

  it.each([
    { ranges: [openOn(10, '07:00', '14:30')], hours: 'Open 7:00 AM to 2:30 PM' },
    { ranges: [], hours: 'Closed' },
  ])('says $hours', async ({ ranges, hours }) => {
    const restaurant = aRestaurant({ calendars: [{ type: 'business', ranges }] });
    const order = new Order({ deliverymode: 'pickup', restaurant });
    const { element } = await openScreen(OrderPlaceComponent, { order });
    expect(element.querySelector('.p2')?.textContent.trim()).toBe(hours);
  });
});
