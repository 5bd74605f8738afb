import { defineConfig } from 'vitest/config';

export default defineConfig({
  // Leaves time for busy machines.
  test: { dir: 'server', include: ['**/*.spec.ts'], testTimeout: 30_000 },
});
