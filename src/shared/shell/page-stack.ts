import {
  computed,
  effect,
  ElementRef,
  inject,
  Injectable,
  Injector,
  Signal,
  signal,
  untracked,
} from '@angular/core';

/** Runs when a page comes on top. The returned function runs when the guest leaves the page. */
type EnterHandler = () => (() => void) | void;

/** Tracks which page is on top. The pages below it stay alive. */
@Injectable({ providedIn: 'root' })
export class PageStack {
  private readonly entries = new WeakMap<HTMLElement, EnterHandler[]>();

  /** The element of the page on top. */
  readonly top = signal<HTMLElement | undefined>(undefined);

  constructor() {
    // One effect for all pages, so that the old page's handlers finish before the new page's start.
    effect((onLeave) => {
      const page = this.top();
      for (const enter of (page && this.entries.get(page)) ?? []) {
        const leave = untracked(enter);
        if (leave) onLeave(leave);
      }
    });
  }

  onEnter(page: HTMLElement, enter: EnterHandler): void {
    this.entries.set(page, [...(this.entries.get(page) ?? []), enter]);
  }
}

/**
 * Calls `enter` each time the current component comes on top, and the function that `enter` returns
 * when the guest leaves it. Returns whether the page is on top, which code should check after each
 * `await`. Only works for pages, not for components inside them (except in their own tests).
 */
export function whileOnTop(enter: EnterHandler): Signal<boolean> {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const pages = inject(PageStack);
  pages.onEnter(page, enter);
  return computed(() => pages.top() === page);
}

/**
 * Like `effect()`, but paused while another page is on top. Runs again each time the guest returns.
 * An `effect()` that reads `isOnTop` can miss that: Angular runs no effects in the pages below, so
 * when the guest is back, nothing has changed since its last run.
 */
export function effectOnTop(run: () => void): void {
  const injector = inject(Injector);
  whileOnTop(() => {
    const running = effect(run, { injector });
    return () => running.destroy();
  });
}
