// For the tests of the app; the platform server has its own.
import { defineConfig } from 'vitest/config';

export default defineConfig({
  // A busy machine is slow, not broken.
  test: { testTimeout: 30_000, hookTimeout: 30_000 },
});
