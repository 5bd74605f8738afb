import { DOCUMENT, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  defer,
  EMPTY,
  fromEvent,
  map,
  merge,
  Observable,
  of,
  Subject,
  switchMap,
} from 'rxjs';
import { readFailure } from '../../api/failure';
import type { MapPoint } from '../../api/locations/cuvel-location.service';
import { LocationSearchActions } from '../../api/store-actions/location-search-actions';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { clock } from '../../core/time/clock';
import { presentTime } from '../../core/time/present';
import { DevicePosition, PositionError } from '../device-position.service';
import { distanceBetweenLocations } from '../distance';

/**
 * "asking": the guest may still say where to look; "unlocated": the device did not tell where it is,
 * though the guest wanted it to; "failed": the server did not answer.
 */
type SearchState = 'idle' | 'searching' | 'answered' | 'asking' | 'unlocated' | 'failed';

/** Within this time, few restaurants open or close. */
const upToDate = 15 * 60_000;
/** After a night, or where the clock was wrong, the hours that were asked for are those of other days. */
const halfADay = 12 * 60 * 60_000;

type Search = Observable<{ payload?: Restaurant[] }>;

/** Finds restaurants for the page that provides it. A new search replaces the one before. */
@Injectable()
export class NearbySearch {
  private readonly locationSearchActions = inject(LocationSearchActions);
  private readonly devicePosition = inject(DevicePosition);
  private readonly searches = new Subject<Search>();
  private latest: Search = EMPTY;
  /** Whether the guest wants to be found. */
  private isWanted = false;
  private askedAt = 0;

  readonly state = signal<SearchState>('idle');
  /** Why the device did not tell where it is, or the server what is there. */
  readonly reason = signal('');
  /** The nearest first. */
  readonly restaurants = signal<Restaurant[]>([]);

  constructor() {
    this.searches
      .pipe(
        switchMap((search) =>
          search.pipe(
            map(({ payload = [] }) => this.show(payload)),
            catchError((failure) => of(this.giveUp(failure))),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((state) => this.state.set(state));
    const document = inject(DOCUMENT);
    // A phone that wakes up has no connection yet.
    merge(fromEvent(document, 'visibilitychange'), fromEvent(window, 'online'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => document.hidden || void this.resume());
    effect(() => {
      const isOld = Math.abs(presentTime() - this.askedAt) > halfADay;
      if (isOld && this.state() === 'answered') untracked(() => this.repeat());
    });
  }

  /** The guest is back from the settings of the phone, or the next morning. */
  private async resume(): Promise<void> {
    const state = this.state();
    const isOld = state === 'answered' && clock.now() - this.askedAt > upToDate;
    if (isOld || state === 'failed') this.repeat();
    const isUnlocated = state === 'asking' || state === 'unlocated';
    if (isUnlocated && (await this.devicePosition.isAllowed())) this.aroundDevice(false);
  }

  private show(found: Restaurant[]): SearchState {
    const shown = found.filter(({ hideFromSearch }) => !hideFromSearch);
    this.restaurants.set(shown.sort(distanceBetweenLocations));
    return 'answered';
  }

  private giveUp(failure: unknown): SearchState {
    this.reason.set(readFailure(failure).message);
    if (!(failure instanceof PositionError)) return 'failed';
    return this.isWanted ? 'unlocated' : 'asking';
  }

  /** Looks around the guest. Where that needs an answer first, the page goes on meanwhile. */
  async start(): Promise<void> {
    this.state.set('searching');
    const isAllowed = await this.devicePosition.isAllowed();
    if (this.state() !== 'searching') return;
    if (isAllowed || this.devicePosition.asksByItself) this.aroundDevice(false);
    if (!isAllowed) this.state.set('asking');
  }

  aroundDevice(isWanted = true): void {
    this.isWanted = isWanted;
    this.search(
      defer(() => this.devicePosition.locate(isWanted)).pipe(
        switchMap(({ latitude, longitude }) =>
          this.locationSearchActions.getLocations(latitude, longitude),
        ),
      ),
    );
  }

  around({ latitude, longitude }: MapPoint): void {
    this.search(defer(() => this.locationSearchActions.getLocations(latitude, longitude)));
  }

  byAddress(text: string): void {
    this.search(defer(() => this.locationSearchActions.getLocationsByAddress(text)));
  }

  /** Looks again, with what has changed meanwhile. */
  refresh(): void {
    if (this.state() === 'answered' || this.state() === 'failed') this.repeat();
    else void this.start();
  }

  repeat(): void {
    this.search(this.latest);
  }

  clear(): void {
    this.searches.next(EMPTY);
    this.restaurants.set([]);
    this.state.set('idle');
  }

  private search(search: Search): void {
    this.latest = search;
    this.askedAt = clock.now();
    this.restaurants.set([]);
    this.state.set('searching');
    this.searches.next(search);
  }
}
