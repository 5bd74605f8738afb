import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';

export function restaurantRoutes(_server: Server, _platform: Platform): void {}
