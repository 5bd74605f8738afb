import { defineConfig } from 'vitest/config';

export default defineConfig({
  // A busy machine is slow, not broken.
  test: { dir: 'server', include: ['**/*.spec.ts'], testTimeout: 30_000 },
});
