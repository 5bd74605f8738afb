import { LocationChangeListener, PathLocationStrategy, PlatformLocation } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The router's number of a history entry, and whether there is a buffer below it. */
interface Entry {
  ɵrouterPageId?: number;
  hasBuffer?: boolean;
}

const firstPage = 0;
const buffer = -1;

/**
 * Lets a step back close a modal over the first page, instead of leaving the site. To do so, adds a
 * copy of the page's history entry, the buffer, below the page. A step back then only reaches the
 * buffer. The router doesn't know the buffer, and the page keeps its number, which the router needs
 * to restore the history when a guard rejects a navigation.
 */
@Injectable({ providedIn: 'root' })
export class HistoryBuffer extends PathLocationStrategy {
  /** Emits each time that a step back has reached the buffer. */
  readonly stepsBack = new Subject<void>();
  private onReturn?: () => void;

  constructor() {
    super(inject(PlatformLocation));
    // A visit can start on the buffer if the guest comes back from another site. Then it's the
    // first page.
    if (this.pageId === buffer) this.write({ ɵrouterPageId: firstPage });
  }

  override onPopState(listen: LocationChangeListener): void {
    super.onPopState((event) => {
      const isStep = event.type === 'popstate';
      if (isStep && this.pageId === buffer) this.stepsBack.next();
      else if (this.onReturn) {
        this.onReturn();
        this.onReturn = undefined;
      } else listen(event);
    });
  }

  /** Adds the buffer if the current page is the first one. */
  add(): void {
    const { entry } = this;
    if (this.pageId !== firstPage || entry.hasBuffer) return;
    this.write({ ɵrouterPageId: buffer });
    this.pushState({ ...entry, hasBuffer: true }, '', this.path(true), '');
  }

  /**
   * Goes forward from the buffer to the page. Hides this step from the router, which would cancel a
   * navigation that has started since.
   */
  returnToPage(): Promise<void> {
    this.forward();
    return new Promise((resolve) => (this.onReturn = resolve));
  }

  /**
   * Continues the step back to the previous site. From there, a step forward returns to `url`.
   */
  leaveSite(url: string): void {
    this.write({ ɵrouterPageId: firstPage }, url);
    this.back();
  }

  private get entry(): Entry {
    return (this.getState() ?? {}) as Entry;
  }

  get pageId(): number | undefined {
    return this.entry.ɵrouterPageId;
  }

  private write(change: Entry, url = this.path(true)): void {
    this.replaceState({ ...this.entry, ...change }, '', url, '');
  }
}
