// npm test: all that must hold before work lands. Ends with how many tests passed and failed.
import { requireNode, install, fail } from './install.mjs';

requireNode();
install();

const { runTests } = await import('./run-tests.mjs');
await runTests().catch(fail);
