import { TestBed } from '@angular/core/testing';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { userFavoriteLocations } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aRestaurant } from '../../core/testing/records';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { ToastService } from '../../shared/toasts/toast.service';
import { FavoriteLocationComponent } from './favorite-location.component';

describe('the favorite button', () => {
  const flows = setUpLocalPlatform();

  it('explains that a favorite from the loyalty program cannot be removed', async () => {
    await signInDana();
    const location = aRestaurant({ externalFavorite: true });
    TestBed.inject(StoreHandle).dispatch(userFavoriteLocations([location]));
    const heart = await openScreen(FavoriteLocationComponent, { location: aRestaurant() });

    const requests = await flows.requestsOf(heart.press('Favorite this location'));

    expect(requests).toEqual([]);
    const [toast] = TestBed.inject(ToastService).toasts();
    expect(toast?.message).toContain('rewards account');
  });

  it('tells users that the platform has signed them out', async () => {
    await signInDana();
    const heart = await openScreen(FavoriteLocationComponent, {
      location: aRestaurant({ id: 7002 }),
    });
    const call = 'POST /olo/users/favelocations/*';
    for (const once of [call, call]) flows.refuse(once, 401);

    await heart.press('Favorite this location');

    const toasts = () => TestBed.inject(ToastService).toasts();
    await vi.waitFor(() => expect(toasts()[0]?.message).toContain('been logged out'));
  });

  it('replaces the old favorite if only one is allowed', async () => {
    setUpOverlays();
    Object.assign(TestBed.inject(ENVIRONMENT), { singleFavoriteOnly: true });
    await signInDana();
    await flows.actions.getUserFavoriteLocations();
    const location = aRestaurant({ id: 7002 });
    const heart = await openScreen(FavoriteLocationComponent, { location });

    await heart.press('Favorite this location');

    const ids = () => flows.state.favoriteLocations?.map(({ id }) => id);
    await vi.waitFor(() => expect(ids()).toEqual([7002]));
  });
});
