/** Whether the guest has asked the device for less movement. */
export function prefersReducedMotion(): boolean {
  return matchMedia('(prefers-reduced-motion: reduce)').matches;
}

/** Brings something into the middle of the screen, gliding where that is welcome. */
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
