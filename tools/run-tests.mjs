import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { chromium } from './chromium.mjs';
import { run } from './processes.mjs';

export async function runTests() {
  const browser = chromium();
  const reports = await mkdtemp(path.join(tmpdir(), 'mornvale-'));
  const total = { passed: 0, failed: 0, unsteady: [] };

  /** Runs a command; with a report, its tests count, and else the command itself if it fails. */
  async function step(title, command, { report, env } = {}) {
    console.log(`\n── ${title}`);
    const done = await run('npx', command, { env: { ...process.env, ...env } });
    const { passed = 0, failed = 0, unsteady = [] } = report ? await countTests(report) : {};
    total.passed += passed;
    total.failed += failed || (done ? 0 : 1);
    total.unsteady.push(...unsteady);
    return done;
  }

  const app = path.join(reports, 'app.json');
  const server = path.join(reports, 'server.json');
  const e2e = path.join(reports, 'e2e.json');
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
  // The tests in the browser answer there, whatever platform this shell names.
  const env = { MORNVALE_API_BASE_URL: 'http://localhost:4100/api' };
  if (await step('Production build', ['node', 'tools/build.mjs', 'local'], { env })) {
    await step('Weight of the first bundle', ['node', 'tools/weigh.mjs']);
    await step('Tests in the browser', ['playwright', 'test', '--retries=1'], {
      report: e2e,
      env: { CHROMIUM: browser, PLAYWRIGHT_JSON_OUTPUT_NAME: e2e },
    });
  }

  await rm(reports, { recursive: true, force: true });
  if (total.unsteady.length > 0) {
    console.log('\nUnsteady, passed only at the second try:');
    for (const test of total.unsteady) console.log(`  ${test}`);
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
      unsteady: suites.flatMap(unsteadyTests),
    };
  } catch {
    // The run ended before it could write its report; its exit code tells.
    return {};
  }
}

function unsteadyTests({ specs = [], suites = [] }) {
  const own = specs.flatMap(({ file, title, tests }) =>
    tests
      .filter(({ status }) => status === 'flaky')
      .map(({ projectName }) => `${file} (${projectName}): ${title}`),
  );
  return [...own, ...suites.flatMap(unsteadyTests)];
}
