import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { findBrowser } from './browsers.mjs';
import { run } from './processes.mjs';

export async function runTests() {
  const chromium = findBrowser('Chromium');
  if (!chromium) {
    throw new Error('The browser tests need Chromium: install it, or set CHROMIUM to its path.');
  }
  const reports = await mkdtemp(path.join(tmpdir(), 'mornvale-'));
  const total = { passed: 0, failed: 0, flaky: [] };

  /**
   * Runs a command. Counts the tests in its report, or the command itself if it fails without one.
   */
  async function step(title, command, { report, env } = {}) {
    console.log(`\n── ${title}`);
    const done = await run('npx', command, { env: { ...process.env, ...env } });
    const { passed = 0, failed = 0, flaky = [] } = report ? await countTests(report) : {};
    total.passed += passed;
    total.failed += failed || (done ? 0 : 1);
    total.flaky.push(...flaky);
    return done;
  }

  function runBrowserTests(title, projects) {
    const report = path.join(reports, `${title}.json`);
    const options = ['--retries=1', ...projects.map((name) => `--project=${name}`)];
    const env = { CHROMIUM: chromium, PLAYWRIGHT_JSON_OUTPUT_NAME: report };
    return step(title, ['playwright', 'test', ...options], { report, env });
  }

  const app = path.join(reports, 'app.json');
  const server = path.join(reports, 'server.json');
  const reporters = ['json', 'default'];

  await step('Types', ['-c', 'npm run --silent types']);
  await step('Lint', ['-c', 'npm run --silent lint']);
  await step(
    'Tests of the app',
    ['ng', 'test', ...reporters.map((name) => `--reporters=${name}`), `--output-file=${app}`],
    { report: app },
  );
  await step(
    'Tests of the platform server',
    [
      ...['vitest', 'run', '--config', 'server/vitest.config.ts', `--outputFile=${server}`],
      ...reporters.map((name) => `--reporter=${name}`),
    ],
    { report: server },
  );
  // The browser tests fake the platform at this URL, whatever URL the shell has set.
  const env = { MORNVALE_API_BASE_URL: 'http://localhost:4100/api' };
  if (await step('Production build', ['node', 'tools/build.mjs', 'local'], { env })) {
    await step('Size of the first bundle', ['node', 'tools/check-bundle-size.mjs']);
    await runBrowserTests('Browser tests', ['phone', 'desktop']);
    for (const browser of ['WebKit', 'Firefox']) {
      // CI fails if one is missing.
      if (findBrowser(browser) || process.env.CI) {
        await runBrowserTests(`Order in ${browser}`, [browser]);
      } else {
        console.log(`\n── ${browser} isn't installed, so the order in ${browser} is left out`);
      }
    }
  }

  await rm(reports, { recursive: true, force: true });
  if (total.flaky.length > 0) {
    console.log('\nFlaky (passed only when retried):');
    for (const test of total.flaky) console.log(`  ${test}`);
  }
  console.log(`\n${total.passed} passed, ${total.failed} failed`);
  process.exit(total.failed ? 1 : 0);
}

async function countTests(file) {
  try {
    const report = JSON.parse(await readFile(file, 'utf8'));
    const { stats, suites, numPassedTests, numFailedTests } = report;
    if (!stats) return { passed: numPassedTests, failed: numFailedTests };
    return {
      passed: stats.expected + stats.flaky,
      failed: stats.unexpected,
      flaky: suites.flatMap(flakyTests),
    };
  } catch {
    // The run ended before it wrote its report, so only its exit code counts.
    return {};
  }
}

function flakyTests({ specs = [], suites = [] }) {
  const own = specs.flatMap(({ file, title, tests }) =>
    tests
      .filter(({ status }) => status === 'flaky')
      .map(({ projectName }) => `${file} (${projectName}): ${title}`),
  );
  return [...own, ...suites.flatMap(flakyTests)];
}
