/*
 * Presses the wallet's button against a simulated Capacitor bridge, and checks whether the sheet
 * opens after what the guest does meanwhile. The bridge records the promise calls and keeps the
 * event listeners, so the test can hold back the ready event, act as the guest and then fire it.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket } from '../../core/testing/records';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { FakePhone } from '../../shared/device/testing/fake-phone';
import { openScreen } from '../../shared/testing/open-screen';
import { PhoneWalletComponent } from './phone-wallet.component';

describe("the phone's wallet", () => {
  const calls: string[] = [];
  const listeners = new Map<string, () => void>();

  beforeEach(() => {
    calls.length = 0;
    const answered = ['initialize', 'getDigitalWalletPaymentMethod', 'removeListener'];
    const methods = answered.map((name) => ({ name, rtype: 'promise' }));
    // Capacitor looks up each plug-in method in these headers: those with the type `promise` go
    // through `nativePromise`, and `addListener` goes through `nativeCallback`.
    Object.assign(Capacitor, {
      PluginHeaders: [{ name: 'OloPaySDK', methods: [{ name: 'addListener' }, ...methods] }],
      // Resolves to undefined, which for the sheet means that the guest closed it. So `pay` has
      // nothing to do here.
      nativePromise: async (_plugin: string, method: string) => void calls.push(method),
      nativeCallback: (
        _plugin: string,
        method: string,
        { eventName }: { eventName: string },
        hear: () => void,
      ) => {
        listeners.set(eventName, hear);
        return 'l-1';
      },
    });
    new FakePhone('ios');
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
  });

  it.each([
    { who: 'stays on the page', leave: () => undefined, opens: true },
    {
      who: 'also waits for other work',
      leave: () => TestBed.inject(BusyScreen).showDuring(async () => undefined),
      opens: true,
    },
    {
      who: 'leaves through a link',
      leave: () => TestBed.inject(Router).navigateByUrl('/menu'),
      opens: false,
    },
  ])('if the guest $who, opens the sheet: $opens', async ({ leave, opens }) => {
    const wallet = await openScreen(PhoneWalletComponent, {
      basket: aBasket({}),
      pay: () => undefined,
    });
    const { loading } = TestBed.inject(StoreHandle).localAppState;
    await wallet.press('Buy with Apple Pay');
    // The service adds its listener before it calls `initialize`, so the listener is there to be
    // fired below.
    await vi.waitFor(() => expect(calls).toContain('initialize'));
    expect(loading()).toBe(true);

    await leave();
    listeners.get('digitalWalletReadyEvent')!();

    await vi.waitFor(() => expect(loading()).toBe(false));
    await wallet.fixture.whenStable();
    expect(calls.includes('getDigitalWalletPaymentMethod')).toBe(opens);
  });
});
