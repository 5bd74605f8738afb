import { TestBed } from '@angular/core/testing';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { ENVIRONMENT, libraryEnvironment } from '../../core/config/environment';
import { clock } from '../../core/time/clock';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { placeOrder } from '../testing/place-order';
import { ReadyTimeComponent } from './ready-time.component';

describe('in builds that show minutes', () => {
  setUpLocalPlatform();
  beforeEach(() => (libraryEnvironment.showTimeReadyRange = true));
  afterEach(() => {
    libraryEnvironment.showTimeReadyRange = false;
    vi.useRealTimers();
  });

  const time = ({ element }: Screen) => element.querySelector('strong')?.textContent;

  it('an order shows a range of minutes', async () => {
    const screen = await openScreen(ReadyTimeComponent, { order: await placeOrder() });
    expect(time(screen)).toBe('13 - 18 minutes');
  });

  it('the minutes count down until the food is ready', async () => {
    TestBed.inject(ENVIRONMENT).countDownReadyTime = true;
    const order = await placeOrder();
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const screen = await openScreen(ReadyTimeComponent, { order });
    const passing = [];
    for (const minutes of [0, 12, 13]) {
      clock.set(breakfast + minutes * 60_000);
      vi.advanceTimersByTime(10_000);
      await screen.fixture.whenStable();
      passing.push(time(screen));
    }
    expect(passing).toEqual(['13 minutes', '1 minute', '9:13 AM']);
  });
});
