// Configuration for the app's tests. Those of the platform server have their own.
import { defineConfig } from 'vitest/config';

export default defineConfig({
  // Leaves time for busy machines.
  test: { testTimeout: 30_000, hookTimeout: 30_000 },
});
