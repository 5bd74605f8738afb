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

/** What to do when a page comes on top; the answer is done when it is left. */
type Entry = () => (() => void) | void;

/** Knows which page the guest sees: the others stay alive below it. */
@Injectable({ providedIn: 'root' })
export class PageStack {
  private readonly entries = new WeakMap<HTMLElement, Entry[]>();

  /** The element of the page on top. */
  readonly top = signal<HTMLElement | undefined>(undefined);

  constructor() {
    // One effect for all pages: the old one is left before the new one enters.
    effect((onLeave) => {
      const page = this.top();
      for (const enter of (page && this.entries.get(page)) ?? []) {
        const leave = untracked(enter);
        if (leave) onLeave(leave);
      }
    });
  }

  onEnter(page: HTMLElement, enter: Entry): void {
    this.entries.set(page, [...(this.entries.get(page) ?? []), enter]);
  }
}

/**
 * Calls `enter` each time that the page which is being built comes on top, and what `enter` returns
 * when it is left. Answers whether it is on top now, which steps after a wait have to ask.
 * For pages only: a part of one never comes on top by itself, except in its own test.
 */
export function whileOnTop(enter: Entry): Signal<boolean> {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const pages = inject(PageStack);
  pages.onEnter(page, enter);
  return computed(() => pages.top() === page);
}

/** An `effect()` of the page that is being built, which rests while others lie above it. */
export function effectOnTop(run: () => void): void {
  const injector = inject(Injector);
  whileOnTop(() => {
    const running = effect(run, { injector });
    return () => running.destroy();
  });
}
