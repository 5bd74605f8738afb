import type { CDPSession, Page } from '@playwright/test';

export interface Place {
  x: number;
  y: number;
}

/** A finger on the screen. Unlike Playwright's clicks and taps, it can rest and swipe. */
export class Finger {
  private constructor(private readonly browser: CDPSession) {}

  static async on(page: Page): Promise<Finger> {
    return new Finger(await page.context().newCDPSession(page));
  }

  async press(place: Place): Promise<void> {
    await this.browser.send('Input.dispatchTouchEvent', {
      type: 'touchStart',
      touchPoints: [place],
    });
  }

  async lift(): Promise<void> {
    await this.browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }

  async tap(place: Place): Promise<void> {
    await this.press(place);
    await new Promise((resolve) => setTimeout(resolve, 60));
    await this.lift();
  }

  /** Moves up by the distance, which scrolls down. */
  async swipe({ x, y }: Place, distance: number): Promise<void> {
    await this.press({ x, y });
    for (let step = 1; step <= 10; step++) {
      const touchPoints = [{ x, y: y - (distance * step) / 10 }];
      await this.browser.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints });
      await new Promise((resolve) => setTimeout(resolve, 16));
    }
    await this.lift();
  }
}
