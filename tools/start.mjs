// npm start: runs the platform server and the app on this machine.
import { requireNode, install, fail } from './install.mjs';

requireNode();
install();

const { runApp } = await import('./run-app.mjs');
await runApp().catch(fail);
