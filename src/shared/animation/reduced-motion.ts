/** Returns whether the guest has set the device to reduced motion. */
export function prefersReducedMotion(): boolean {
  return matchMedia('(prefers-reduced-motion: reduce)').matches;
}

/**
 * Scrolls an element to the middle of the screen, smoothly unless the guest prefers reduced motion.
 */
export function scrollToMiddle(element: Element | null | undefined): void {
  scrollTo(element, 'center');
}

export function scrollToTop(element: Element | null | undefined): void {
  scrollTo(element, 'start');
}

function scrollTo(element: Element | null | undefined, block: ScrollLogicalPosition): void {
  const behavior = prefersReducedMotion() ? 'instant' : 'smooth';
  element?.scrollIntoView({ behavior, block });
}
