import { DOCUMENT, effect, inject, Injectable, untracked } from '@angular/core';
import { filter, fromEvent, map, merge, Observable, pairwise, startWith, tap } from 'rxjs';
import { loadBasketActions, loadLocationActions } from '../../api/store-actions/lazy-loaders';
import { lazy } from '../../core/lazy';
import { beginVisit } from '../../core/state/persistence/field-expiry';
import { VISIT_TIMEOUT } from '../../core/state/persistence/visit';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { refreshTimeSignals, presentTime } from '../../core/time/present';
import { visibleTicks } from '../../shared/shell/refresh-while-visible';

const hour = 60 * 60 * 1000;

/** Refreshes times and opening hours while the app stays open, maybe overnight. */
@Injectable({ providedIn: 'root' })
export class TimeRefresh {
  private readonly locationActions = lazy(loadLocationActions);
  private readonly basketActions = lazy(loadBasketActions);
  private readonly store = inject(StoreHandle);
  private readonly document = inject(DOCUMENT);
  private hoursReadAt = clock.now();

  /** Emits when the guest returns after a long break. */
  private readonly newVisits = fromEvent(this.document, 'visibilitychange').pipe(
    map(() => clock.now()),
    startWith(clock.now()),
    pairwise(),
    filter(([left, back]) => !this.document.hidden && back - left > VISIT_TIMEOUT),
  );

  /** Refreshes the screens for as long as this is subscribed to. */
  readonly watch: Observable<unknown> = merge(
    this.newVisits.pipe(tap(() => this.store.dispatch(beginVisit()))),
    visibleTicks(this.document).pipe(tap(refreshTimeSignals)),
  );

  constructor() {
    effect(() => {
      // If the clock was corrected backwards, the hours belong to other days, too.
      const isOld = Math.abs(presentTime() - this.hoursReadAt) > hour;
      if (isOld) untracked(() => void this.refreshHours());
    });
  }

  private async refreshHours(): Promise<void> {
    const before = this.hoursReadAt;
    this.hoursReadAt = clock.now();
    try {
      const isOtherOffset = await (await this.locationActions()).refreshHours();
      // The times of the bag were read with the old UTC offset.
      if (isOtherOffset) await (await this.basketActions()).refreshBasket();
      refreshTimeSignals();
    } catch {
      this.hoursReadAt = before;
    }
  }
}
