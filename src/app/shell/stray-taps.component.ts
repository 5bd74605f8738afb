import { Component, inject, DestroyRef, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

/** How long guests take to notice that the screen has changed, in milliseconds. */
const reactionTime = 500;

interface Place {
  x: number;
  y: number;
}

/**
 * Blocks stray taps: a guest who taps again because the app seems slow must not hit a button of the
 * next page, or of the page below a modal that closes. Covers only the place of the last tap.
 */
@Component({
  selector: 'app-stray-taps',
  template: '',
  styles: `
    :host {
      position: fixed;
      z-index: 100;
      width: 6rem;
      height: 6rem;
      translate: -50% -50%;
    }
  `,
  host: {
    '[hidden]': '!covered()',
    '[style.left.px]': 'covered()?.x',
    '[style.top.px]': 'covered()?.y',
    '(document:pointerdown)': 'lastTap = $event',
    // A modal slides away, so taps can reach the page below before the modal has closed.
    '(document:ionModalWillDismiss)': 'cover()',
    '(document:ionModalDidDismiss)': 'cover()',
    '(click)': 'cover()',
    // Otherwise the mouse wheel couldn't scroll the page.
    '(wheel)': 'covered.set(undefined)',
  },
})
export class StrayTapsComponent {
  protected lastTap?: Place;
  protected readonly covered = signal<Place | undefined>(undefined);
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
    // Also covers changes within a page, such as the next category of a menu.
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationEnd) this.cover();
      });
  }

  cover(): void {
    this.covered.set(this.lastTap);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.covered.set(undefined), reactionTime);
  }
}
