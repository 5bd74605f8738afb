import { TestBed } from '@angular/core/testing';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { StoreHandle } from '../../core/state/root-state';
import { refreshTimeSignals } from '../../core/time/present';
import { CmsOptions } from './cms-options';

describe("the brand's switches", () => {
  const flows = setUpLocalPlatform();

  it('are requested again later if they could not be loaded at the start', async () => {
    const { cmsGroupOrdering } = TestBed.inject(StoreHandle).localAppState;
    flows.refuse('GET /content/type/MornvaleOptions*', 503);
    TestBed.inject(CmsOptions);
    TestBed.tick();
    await waitForRequests();
    expect(cmsGroupOrdering()).toBeUndefined();

    refreshTimeSignals();
    TestBed.tick();
    await vi.waitFor(() => expect(cmsGroupOrdering()).toBe(true));
  });
});
