/*
 * Checks that a silent plugin delays only the first caller, and that a late answer still gets
 * through.
 */
import { TestBed } from '@angular/core/testing';
import { NativeDevice } from './native-device';

/**
 * `vi.mock` is moved above the imports, so its factory can only use variables that are hoisted
 * too.
 */
const phone = vi.hoisted(() => ({ respond: (_answer: object) => {} }));
vi.mock('@capacitor/device', () => ({
  Device: { getId: () => new Promise((resolve) => (phone.respond = resolve)) },
}));

it('if a plugin doesn’t respond, only the first calls wait for it', async () => {
  vi.useFakeTimers();
  const device = TestBed.inject(NativeDevice);
  const first = expect(device.getId()).rejects.toThrow();
  await vi.advanceTimersByTimeAsync(2000);
  await first;
  // Fails without advancing the fake clock.
  await expect(device.getId()).rejects.toThrow();

  phone.respond({ identifier: 'ph-1' });
  await vi.advanceTimersByTimeAsync(0);
  expect(await device.getId()).toBe('ph-1');
  vi.useRealTimers();
});
