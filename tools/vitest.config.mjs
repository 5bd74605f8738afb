// Configuration for the app's tests. Those of the platform server have their own.
import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // Differs from the time zone of the test restaurants, so that tests fail if the app shows the
    // device's time.
    env: { TZ: 'UTC' },
    // Leaves time for busy machines.
    testTimeout: 30_000,
    hookTimeout: 30_000,
    // Otherwise, the run fails if code that outlives its test logs something at the very end.
    disableConsoleIntercept: true,
    // A test can end while `lazy()` is still loading code, whose injector is then destroyed.
    onUnhandledError: ({ code }) => code !== -205,
  },
});
