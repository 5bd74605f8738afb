/**
 * Fires confetti once, when a guest's table is ready. On wide screens it leaves the middle free.
 */
export async function launchConfetti(isMobile: boolean): Promise<void> {
  const { default: confetti } = await import('canvas-confetti');
  // By default, the library draws in a worker, which can crash the page in Safari.
  const fire = confetti.create(undefined, { resize: true });
  await fire({
    particleCount: 200,
    spread: 90,
    gravity: 0.75,
    colors: ['#3f5e71', '#bacdb6', '#d5e0e7', '#133144', '#6e93aa', '#2c4b5f'],
    origin: { x: isMobile ? 0.5 : 0.2, y: 0.4 },
    disableForReducedMotion: true,
  });
}
