/** Values of the key `cuvelEnv`. */
export const AppMode = {
  WEB: 'web',
  HYBRID_APP: 'hybrid-app',
  KIOSK: 'kiosk',
} as const;

export type AppMode = (typeof AppMode)[keyof typeof AppMode];
