import { LocationChangeListener, PathLocationStrategy, PlatformLocation } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The router's number of a history entry, and whether there is a buffer below it. */
interface Entry {
  ɵrouterPageId?: number;
  hasFloor?: boolean;
}

const firstPage = 0;
const floor = -1;

/**
 * Keeps a step back from leaving the site while a modal is open over the first page. For that, it
 * puts a copy of the page's history entry, the buffer, below the page. The router never hears of
 * the buffer, and the page keeps its number, which the router needs to restore the history when a
 * guard rejects a navigation.
 */
@Injectable({ providedIn: 'root' })
export class FirstPageFloor extends PathLocationStrategy {
  /** Emits each time that a step back has reached the buffer. */
  readonly steps = new Subject<void>();
  private onArrival?: () => void;

  constructor() {
    super(inject(PlatformLocation));
    // A visit can start on the buffer if the guest comes back from another site. Then it's the
    // first page.
    if (this.place === floor) this.write({ ɵrouterPageId: firstPage });
  }

  override onPopState(listen: LocationChangeListener): void {
    super.onPopState((event) => {
      const isStep = event.type === 'popstate';
      if (isStep && this.place === floor) this.steps.next();
      else if (this.onArrival) {
        this.onArrival();
        this.onArrival = undefined;
      } else listen(event);
    });
  }

  isFirstPage(): boolean {
    return this.place === firstPage;
  }

  lay(): void {
    const { entry } = this;
    if (!this.isFirstPage() || entry.hasFloor) return;
    this.write({ ɵrouterPageId: floor });
    this.pushState({ ...entry, hasFloor: true }, '', this.path(true), '');
  }

  /**
   * Goes forward to the page again. Hides that from the router, which never left the page: it would
   * cancel a navigation that has started meanwhile.
   */
  climb(): Promise<void> {
    this.forward();
    return new Promise((resolve) => (this.onArrival = resolve));
  }

  /**
   * Continues the step back to the previous site. From there, a step forward returns to `address`.
   */
  leave(address: string): void {
    this.write({ ɵrouterPageId: firstPage }, address);
    this.back();
  }

  private get entry(): Entry {
    return (this.getState() ?? {}) as Entry;
  }

  private get place(): number | undefined {
    return this.entry.ɵrouterPageId;
  }

  private write(change: Entry, address = this.path(true)): void {
    this.replaceState({ ...this.entry, ...change }, '', address, '');
  }
}
