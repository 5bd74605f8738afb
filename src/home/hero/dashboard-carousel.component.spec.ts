import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpFakeApi } from '../../api/testing/set-up-api';
import { libraryEnvironment } from '../../core/config/environment';
import { setWaitlistDetails } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { openScreen } from '../../shared/testing/open-screen';
import { DashboardCarouselComponent } from './dashboard-carousel.component';

describe('the top of the home page', () => {
  beforeEach(() => {
    setUpFakeApi();
    // The phone app keeps old parties.
    libraryEnvironment.isMobileApp = true;
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    vi.spyOn(clock, 'now').mockReturnValue(Date.parse('2026-03-10T14:00:00Z'));
  });
  afterEach(() => vi.restoreAllMocks());

  it.each([
    { party: { created_at: '2026-03-10T11:00:01Z' }, says: "You're on the waitlist, Eva!" },
    { party: { created_at: '2026-03-10T11:00:00Z' }, says: 'What Sounds Good Today?' },
    { party: { status: 'NOTIFIED' as const }, says: 'Ready to be seated, Eva!' },
    { party: { deleted_at: '2026-03-10T13:59:00Z' }, says: 'What Sounds Good Today?' },
  ])('shows "$says" for the party $party', async ({ party, says }) => {
    const details = { id: 'pa-1', status: 'WAITING' as const, party_size: 2 };
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setWaitlistDetails({ ...details, firstName: 'Eva', ...party }));

    const top = await openScreen(DashboardCarouselComponent, {
      cmsDashboardHeroCarouselCards: [{ cardPosition: 1 }, { cardPosition: 2 }],
    });

    expect(top.text()).toContain(says);
  });
});
