// Installs missing packages. Runs before npm scripts that need them.
import { requireNode, install } from './install.mjs';

requireNode();
install();
