// npm test: runs all checks and tests, and prints how many passed and failed.
import { requireNode, install, fail } from './install.mjs';

requireNode();
install();

const { runTests } = await import('./run-tests.mjs');
await runTests().catch(fail);
