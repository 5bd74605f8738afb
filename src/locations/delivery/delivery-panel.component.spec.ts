import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { signInDana } from '../../api/testing/local-platform';
import { signInAs } from '../../api/testing/set-up-api';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { userAddresses } from '../../core/state/app-state/app-state.actions';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import { StoreHandle } from '../../core/state/root-state';
import { DeliveryPanelComponent } from './delivery-panel.component';

describe('the delivery panel', () => {
  const flows = setUpLocalPlatform();

  it('lists each saved address once, and only while its owner is signed in', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
    const fixture = TestBed.createComponent(DeliveryPanelComponent);
    const chosen: UserDeliveryAddress[] = [];
    fixture.componentInstance.deliverTo.subscribe((address) => chosen.push(address));
    const page = fixture.nativeElement as HTMLElement;
    // Her saved addresses include 12 Tailor St in two towns.
    const saved = ['12 Tailor St', '12 Tailor St', '8 Ferry Lane'];
    const streets = () =>
      [...page.querySelectorAll('strong')].map(({ textContent }) => textContent);
    await fixture.whenStable();
    page.querySelectorAll('a')[1]!.click();
    expect(flows.state.redirect).toBe('/order/actions/delivery');
    flows.refuse('GET /olo/users/userdeliveryaddresses', 500, {});
    await signInDana();
    await vi.waitFor(() => expect(page.textContent).toContain("can't be loaded right now"));
    page.querySelector<HTMLElement>('[role=alert] + button')!.click();
    await vi.waitFor(() => expect(streets()).toEqual(saved));

    const { addresses = [] } = flows.state;
    const again = new UserDeliveryAddress({ ...addresses[0], id: 99 });
    TestBed.inject(StoreHandle).dispatch(userAddresses([...addresses, again]));
    await fixture.whenStable();
    expect(streets()).toEqual(saved);

    page.querySelector<HTMLButtonElement>('.btn--primary')!.click();
    expect(chosen).toMatchObject([{ streetaddress: '12 Tailor St', building: 'Apt 5' }]);
    const { locationSearched } = TestBed.inject(StoreHandle).getValue().eventState;
    expect(locationSearched?.orderType).toBe('delivery');

    signInAs();
    await fixture.whenStable();
    expect(page.textContent).toContain('Your recent delivery addresses will appear here after you');
  });
});
