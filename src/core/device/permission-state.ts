/** The states of a device permission. */
export const PermissionState = {
  prompt: 'prompt',
  'prompt-with-rationale': 'prompt-with-rationale',
  granted: 'granted',
  denied: 'denied',
} as const;

export type PermissionState = keyof typeof PermissionState;
