import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { catchError, defer, map, Observable, of, Subject, switchMap } from 'rxjs';
import type { MapPoint } from '../../api/locations/cuvel-location.service';
import { LocationSearchActions } from '../../api/store-actions/location-search-actions';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { distanceBetweenLocations } from '../order-start/distance';
import { DevicePosition, PositionError } from '../position/device-position.service';

/**
 * "asking": the guest may still say where to look; "unlocated": the device did not tell where it is;
 * "failed": the server did not answer.
 */
type SearchState = 'idle' | 'searching' | 'answered' | 'asking' | 'unlocated' | 'failed';

/** Finds restaurants for the page that provides it. A new search replaces the one before. */
@Injectable()
export class NearbySearch {
  private readonly locationSearchActions = inject(LocationSearchActions);
  private readonly devicePosition = inject(DevicePosition);
  private readonly found = toSignal(inject(AppStateSelectors).searchLocations);
  private readonly searches = new Subject<Observable<unknown>>();
  private latest?: Observable<unknown>;

  readonly state = signal<SearchState>('idle');
  /** Why the device did not tell where it is, as a text key. */
  readonly reason = signal('');
  /** The nearest first. */
  readonly restaurants = computed(() => [...(this.found() ?? [])].sort(distanceBetweenLocations));

  constructor() {
    this.searches
      .pipe(
        switchMap((search) =>
          search.pipe(
            map((): SearchState => 'answered'),
            catchError((failure) => of(this.stateAfter(failure))),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((state) => this.state.set(state));
  }

  /** Looks around the guest. Where that needs an answer first, the page goes on meanwhile. */
  async start(): Promise<void> {
    this.state.set('searching');
    const isAllowed = await this.devicePosition.isAllowed();
    if (this.state() !== 'searching') return;
    if (isAllowed || this.devicePosition.asksByItself) this.aroundDevice();
    if (!isAllowed) this.state.set('asking');
  }

  aroundDevice(): void {
    this.search(
      defer(() => this.devicePosition.locate()).pipe(
        switchMap(({ latitude, longitude }) =>
          this.locationSearchActions.getLocations(latitude, longitude),
        ),
      ),
    );
  }

  around(place: MapPoint): void {
    this.search(defer(() => this.locationSearchActions.setSearchLocation(place)));
  }

  byAddress(text: string): void {
    this.search(defer(() => this.locationSearchActions.getLocationsByAddress(text)));
  }

  repeat(): void {
    if (this.latest) this.search(this.latest);
  }

  clear(): void {
    this.searches.next(of());
    this.locationSearchActions.clearLocations();
    this.state.set('idle');
  }

  private search(search: Observable<unknown>): void {
    this.latest = search;
    this.state.set('searching');
    this.searches.next(search);
  }

  private stateAfter(failure: unknown): SearchState {
    if (!(failure instanceof PositionError)) return 'failed';
    this.reason.set(failure.message);
    return 'unlocated';
  }
}
