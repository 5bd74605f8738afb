import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

export function orderRoutes(_server: Server, _platform: Platform): void {}
