import { TestBed } from '@angular/core/testing';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { walkFlows } from '../../api/store-actions/testing/walk-flows';
import { signInDana } from '../../api/testing/local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { bacon, fillBag, smokedTroutBenedict } from '../../handoff/testing/fill-bag';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { FirstPageAhead } from './first-page-ahead';
import { StartupLoader } from './startup-loader';

describe('the start of the app', () => {
  const flows = walkFlows();
  beforeEach(() => {
    const nothing = { provide: FirstPageAhead, useValue: { read: async () => undefined } };
    TestBed.configureTestingModule({ providers: [nothing] });
  });

  it.each([
    { guestOnly: false, user: { firstname: 'Dana' } },
    { guestOnly: true, user: undefined },
  ])('finds $user signed in, where guestOnly is $guestOnly', async ({ guestOnly, user }) => {
    Object.assign(TestBed.inject(ENVIRONMENT), { guestOnly });
    await signInDana();
    await TestBed.inject(StartupLoader).load();
    expect(flows.state).toMatchObject({ authentication: user });
  });

  it('tells what has become of a bag that was on its way to another restaurant', async () => {
    const ask = vi.spyOn(TestBed.inject(OverlayService), 'ask').mockResolvedValue(true);
    await fillBag(bacon, smokedTroutBenedict);
    const { basket } = flows.state;
    await TestBed.inject(OloOrderingService).transfer(basket!, { id: 7002 } as Restaurant);

    await TestBed.inject(StartupLoader).load();

    await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
    expect(ask.mock.calls[0]![0].description).toMatch(/at Foundry Row now.*Smoked Trout Benedict/);
  });
});
