// Runs before npm scripts that need packages: installs what is missing.
import { requireNode, install } from './install.mjs';

requireNode();
install();
