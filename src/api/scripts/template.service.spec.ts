import { TestBed } from '@angular/core/testing';
import { TemplateService } from './template.service';

describe('third-party scripts', () => {
  const address = 'https://pay.test/checkout.js';
  const scripts = () => document.querySelectorAll(`script[src="${address}"]`);
  const settle = (event: string) => [...scripts()].at(-1)!.dispatchEvent(new Event(event));

  afterEach(() => vi.useRealTimers());

  it('are loaded once for all callers, and again after an error', async () => {
    vi.useFakeTimers();
    const template = TestBed.inject(TemplateService);

    const failed = [template.loadScript(address), template.loadScript(address)];
    expect(scripts()).toHaveLength(1);
    settle('error');
    expect(await Promise.all(failed)).toEqual([false, false]);

    const hanging = template.loadScript(address);
    await vi.advanceTimersByTimeAsync(15_000);
    expect(await hanging).toBe(false);

    const loaded = template.loadScript(address);
    settle('load');
    expect(await loaded).toBe(true);
    expect(await template.loadScript(address)).toBe(true);
    expect(scripts()).toHaveLength(1);
  });
});
