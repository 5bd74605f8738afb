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
 * - "asking": waits for the position permission or for a place that the guest enters.
 * - "unlocated": the guest wanted to use their position, but the device didn't provide it.
 * - "failed": the server request failed.
 */
type SearchState = 'idle' | 'searching' | 'answered' | 'asking' | 'unlocated' | 'failed';

/** When the guest returns to the app, results older than this are refreshed. */
const refreshAfter = 15 * 60_000;
/**
 * Results older than this are refreshed even while the page stays open: their opening hours are
 * for another day. The device's clock may also have been wrong.
 */
const maxAge = 12 * 60 * 60_000;

type Search = Observable<{ payload?: Restaurant[] }>;

/**
 * Finds restaurants for the page that provides this service. A new search cancels the previous
 * one.
 */
@Injectable()
export class NearbySearch {
  private readonly locationSearchActions = inject(LocationSearchActions);
  private readonly devicePosition = inject(DevicePosition);
  private readonly searches = new Subject<Search>();
  private latest: Search = EMPTY;
  /** Whether the guest asked to search around their position. */
  private isWanted = false;
  private searchedAt = 0;

  readonly state = signal<SearchState>('idle');
  /** Why the position or the restaurants couldn't be loaded. */
  readonly reason = signal('');
  /** Sorted by distance. */
  readonly restaurants = signal<Restaurant[]>([]);

  constructor() {
    this.searches
      .pipe(
        switchMap((search) =>
          search.pipe(
            map(({ payload = [] }) => this.show(payload)),
            catchError((failure) => of(this.handleFailure(failure))),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((state) => this.state.set(state));
    const document = inject(DOCUMENT);
    // "online" is needed too, because a phone that wakes up has no connection yet.
    merge(fromEvent(document, 'visibilitychange'), fromEvent(window, 'online'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => document.hidden || void this.resume());
    effect(() => {
      const isOld = Math.abs(presentTime() - this.searchedAt) > maxAge;
      if (isOld && this.state() === 'answered') untracked(() => this.repeat());
    });
  }

  /**
   * Searches again when the guest returns to the app or the connection is back: results may be
   * outdated, and the guest may have allowed location in the phone's settings.
   */
  private async resume(): Promise<void> {
    const state = this.state();
    const isOld = state === 'answered' && clock.now() - this.searchedAt > refreshAfter;
    if (isOld || state === 'failed') this.repeat();
    const isUnlocated = state === 'asking' || state === 'unlocated';
    if (isUnlocated && (await this.devicePosition.isAllowed())) this.searchAroundDevice(false);
  }

  private show(found: Restaurant[]): SearchState {
    const shown = found.filter(({ hideFromSearch }) => !hideFromSearch);
    this.restaurants.set(shown.sort(distanceBetweenLocations));
    return 'answered';
  }

  private handleFailure(failure: unknown): SearchState {
    this.reason.set(readFailure(failure).message);
    if (!(failure instanceof PositionError)) return 'failed';
    return this.isWanted ? 'unlocated' : 'asking';
  }

  /**
   * Searches around the device. While the permission prompt is open, the guest can already enter a
   * place.
   */
  async start(): Promise<void> {
    this.state.set('searching');
    const isAllowed = await this.devicePosition.isAllowed();
    if (this.state() !== 'searching') return;
    if (isAllowed || this.devicePosition.canPromptOnLoad) this.searchAroundDevice(false);
    if (!isAllowed) this.state.set('asking');
  }

  searchAroundDevice(isWanted = true): void {
    this.isWanted = isWanted;
    this.search(
      defer(() => this.devicePosition.locate(isWanted)).pipe(
        switchMap(({ latitude, longitude }) =>
          this.locationSearchActions.getLocations(latitude, longitude),
        ),
      ),
    );
  }

  searchAround({ latitude, longitude }: MapPoint): void {
    this.search(defer(() => this.locationSearchActions.getLocations(latitude, longitude)));
  }

  searchByAddress(text: string): void {
    this.search(defer(() => this.locationSearchActions.getLocationsByAddress(text)));
  }

  /** Repeats the last search, or starts one around the device if there are no results yet. */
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
    this.searchedAt = clock.now();
    this.restaurants.set([]);
    this.state.set('searching');
    this.searches.next(search);
  }
}
