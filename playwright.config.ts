import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { findBrowser } from './tools/browsers.mjs';

const otherBrowsers = '**/order-in-other-browsers.spec.ts';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // Unlike Playwright's default, this counts only the cores that the tests may use.
  workers: Math.ceil(availableParallelism() / 2),
  // Leaves time for busy machines.
  timeout: 180_000,
  expect: { timeout: 15_000 },
  reporter: process.env['PLAYWRIGHT_JSON_OUTPUT_NAME'] ? [['list'], ['json']] : 'list',
  use: {
    // Tests that measure or tap during an animation would be flaky.
    reducedMotion: 'reduce',
    // The time zone of the test restaurants, on any machine.
    timezoneId: 'America/Chicago',
    launchOptions: { executablePath: findBrowser('Chromium') },
    screenshot: 'only-on-failure',
    // Recording traces takes 20% of the time, so record only retries.
    trace: 'on-first-retry',
  },
  projects: [
    {
      name: 'phone',
      testIgnore: otherBrowsers,
      use: { viewport: { width: 390, height: 844 }, hasTouch: true },
    },
    {
      name: 'desktop',
      testIgnore: otherBrowsers,
      use: { viewport: { width: 1280, height: 900 } },
    },
    { name: 'WebKit', testMatch: otherBrowsers },
    { name: 'Firefox', testMatch: otherBrowsers },
  ],
});
