import { LocationChangeListener, PathLocationStrategy, PlatformLocation } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** What the router notes with each entry of the history, and what stands here beside it. */
interface Entry {
  ɵrouterPageId?: number;
  hasFloor?: boolean;
}

const firstPage = 0;
const floor = -1;

/**
 * Before the first page of a visit lies another site, to which a step back from a window must not
 * lead: a copy of the page below it, the floor, catches that step. The router never hears of it, and
 * the page keeps its number, from which the router finds the way back when a guard refuses.
 */
@Injectable({ providedIn: 'root' })
export class FirstPageFloor extends PathLocationStrategy {
  /** Each step back that the floor has caught. */
  readonly steps = new Subject<void>();
  private onArrival?: () => void;

  constructor() {
    super(inject(PlatformLocation));
    // A step back from another site can begin a visit here.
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
   * Goes back up to the page. The router, which has never left it, would take the step for a wish to
   * stay, and give up the page that the guest is led to meanwhile.
   */
  climb(): Promise<void> {
    this.forward();
    return new Promise((resolve) => (this.onArrival = resolve));
  }

  /** Goes on to the other site; a step forward from there leads to the page that was left. */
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
