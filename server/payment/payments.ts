import type { Platform } from '../platform/platform.ts';

export class Payments {
  constructor(protected readonly platform: Platform) {}
}
