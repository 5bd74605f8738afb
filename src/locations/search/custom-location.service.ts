/*
 * Turns place searches and map points into address data from Radar. A search goes through the
 * platform's autocomplete endpoint, and its matches become `GeocodeResult` records marked with the
 * provider "radar". A reverse lookup goes the other way, from coordinates to one line of text.
 */
import { Injectable } from '@angular/core';
import { defer, map, Observable } from 'rxjs';
import { recordsOf } from '../../api/api-client';
import { CuvelLocationService, MapPoint } from '../../api/locations/cuvel-location.service';
import type { GeocodeData } from '../../core/geocode/geocode-data';
import { GeocodeResult } from '../../core/geocode/geocode-result';

/** Searches places through the platform server, which has Radar's key. */
@Injectable({ providedIn: 'root' })
export class CustomLocationService extends CuvelLocationService {
  override radarPlaceSearch(text: string, regionsOnly = false): Observable<GeocodeResult[]> {
    const { radarLimitToCountries, radarLimitRegionOnly } = this.environment;
    // Digits alone, such as "28202", search postal codes even without `regionsOnly`. Otherwise
    // `regionsOnly` applies the configured layers: an empty setting sends no `layers` at all,
    // while false or undefined falls back to "address".
    const regions = /^\d+$/.test(text) ? 'postalCode' : regionsOnly && radarLimitRegionOnly;
    const params = {
      query: text,
      layers: regions === '' ? undefined : regions || 'address',
      country: radarLimitToCountries || undefined,
    };
    const url = this.platform`/radar/search/autocomplete`;
    // `defer` sends the request on subscription, so each subscriber triggers its own.
    return defer(() => this.request<{ addresses: GeocodeData[] }>('get', url, { params })).pipe(
      map(({ addresses }) =>
        recordsOf(
          GeocodeResult,
          addresses.map((address) => ({ ...address, provider: 'radar' })),
        ),
      ),
    );
  }

  /** Returns the address at a point, or an empty string if there is none. */
  async reverseGeocode({ latitude, longitude }: MapPoint): Promise<string> {
    const { radarBaseUrl, radarKey } = this.environment;
    const { addresses } = await this.direct<{ addresses: GeocodeData[] }>(
      'get',
      `${radarBaseUrl}/v1/geocode/reverse`,
      {
        params: { coordinates: `${latitude},${longitude}` },
        headers: { Authorization: radarKey },
      },
    );
    // The fallback covers an empty list as well as a first address without formatted text.
    return addresses[0]?.formattedAddress ?? '';
  }
}
