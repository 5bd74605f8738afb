import { TestBed } from '@angular/core/testing';
import { signInDana } from '../../api/testing/local-platform';
import { walkFlows } from '../../api/store-actions/testing/walk-flows';
import { openScreen } from '../../app/testing/open-screen';
import { ToastService } from '../../app/toasts/toast.service';
import { userFavoriteLocations } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aRestaurant } from '../../core/testing/records';
import { FavoriteLocationComponent } from './favorite-location.component';

describe('the heart of a restaurant', () => {
  const flows = walkFlows();

  it('stays where a loyalty programme keeps it, and says so', async () => {
    await signInDana();
    const location = aRestaurant({ externalFavorite: true });
    TestBed.inject(StoreHandle).dispatch(userFavoriteLocations([location]));
    const heart = await openScreen(FavoriteLocationComponent, { location: aRestaurant() });

    const requests = await flows.requestsOf(heart.press('Favorite this location'));

    expect(requests).toEqual([]);
    const [toast] = TestBed.inject(ToastService).toasts();
    expect(toast?.message).toContain('rewards account');
  });
});
