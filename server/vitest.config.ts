import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: { dir: 'server', include: ['**/*.spec.ts'] },
});
