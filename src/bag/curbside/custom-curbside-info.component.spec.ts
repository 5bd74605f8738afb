/*
 * Tests the vehicle details of a curbside order against a local platform, with overlays replaced
 * by fakes. Each test starts from a bag with one product that has been switched to curbside. The
 * first goes through the form, including a refused save, and the second changes the handoff
 * through the service without opening the form.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { BagService } from '../bag.service';
import { CustomCurbsideInfoComponent } from './custom-curbside-info.component';

describe('a curbside guest', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  const close = vi.fn();
  const values = () => flows.state.basket?.customfields?.map(({ value }) => value);

  beforeEach(async () => {
    // `close` is shared by the whole block, so its calls would otherwise carry over to the next
    // test.
    vi.clearAllMocks();
    overlays = setUpOverlays();
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    await fillBag(bacon);
    await flows.actions.makeCurbside();
  });

  it('enters the vehicle details, and can retry if saving fails', async () => {
    const form = await openScreen(CustomCurbsideInfoComponent, { close });
    await form.press('Save');
    expect(form.text()).toContain('Vehicle Make is required');

    await form.fill('Vehicle Make', 'Kestrel');
    await form.fill('Vehicle Color', 'Blue');
    flows.refuse('PUT /olo/baskets/*/customfields', 500);
    await form.press('Save');
    await vi.waitFor(() => expect(overlays.alertFailure).toHaveBeenCalledOnce());
    // Checked after the alert, when the failed save is known to have ended.
    expect(close).not.toHaveBeenCalled();

    await form.press('Save');
    await vi.waitFor(() => expect(close).toHaveBeenCalledWith(true));
    // The third field was left empty and is optional, so it doesn't block saving and stays null.
    expect(values()).toEqual(['Kestrel', 'Blue', null]);
  });

  it('can switch to pickup, which deletes the vehicle details', async () => {
    const [make] = flows.state.basket!.customfields!;
    await flows.actions.setCustomField({ ...make!, value: 'Kestrel' });

    await TestBed.inject(BagService).changeHandoff();

    expect(flows.state.basket?.deliverymode).toBe('pickup');
    // The list itself must still be there: without `customfields` this would be undefined, not
    // false.
    expect(values()?.some(Boolean)).toBe(false);
  });
});
