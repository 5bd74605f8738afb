import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

export function offerRoutes(_server: Server, _platform: Platform): void {}
