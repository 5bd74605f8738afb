/*
 * Renders the footer with its deferred links, then checks where a link leads, what its click
 * reports and how many links each variant has. `show` creates a fresh footer on each call, so one
 * test can compare several variants against the same store and environment.
 */
import { DeferBlockState, TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { libraryEnvironment } from '../../core/config/environment';
import { setLocation } from '../../core/state/app-state/app-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { aRestaurant } from '../../core/testing/records';
import { CustomFooterComponent } from './custom-footer.component';

describe('the footer', () => {
  async function show(mini = false): Promise<HTMLElement> {
    const fixture = TestBed.createComponent(CustomFooterComponent);
    fixture.componentRef.setInput('mini', mini);
    await fixture.whenStable();
    // Renders the deferred links directly, so the tests don't depend on what triggers them on a
    // real page.
    for (const links of await fixture.getDeferBlocks())
      await links.render(DeferBlockState.Complete);
    return fixture.nativeElement;
  }

  beforeEach(() =>
    TestBed.configureTestingModule({
      imports: [CustomFooterComponent],
      // Ionic detects its platform only once, so it could still have the one of another test.
      providers: [provideAppStore(), { provide: Platform, useValue: { is: () => false } }],
    }).compileComponents(),
  );

  it('a link passes on the selected restaurant and reports its click', async () => {
    const store = TestBed.inject(StoreHandle);
    // The restaurant is selected before the footer renders, and its `loc=market-street` is
    // expected in the link below.
    store.dispatch(setLocation(aRestaurant()));
    const footer = await show();
    const contact = footer.querySelector<HTMLAnchorElement>('a[href*="/contact"]')!;
    // Keeps the click from leaving the test page. The footer's own click handling still runs,
    // because this cancels only the navigation.
    contact.addEventListener('click', (event) => event.preventDefault());

    contact.click();

    const link_url = `${libraryEnvironment.marketingSiteBaseUrl}/contact?loc=market-street`;
    expect(contact.href).toBe(link_url);
    // `toMatchObject` compares just the listed fields, so the event may carry others.
    expect(store.getValue().eventState.genericTrackingEvent).toMatchObject({
      event_name: 'nav_click',
      params: { nav_type: 'footer', link_text: 'contact', link_url },
    });
  });

  it('is shorter with `mini` and empty in the phone app', async () => {
    expect((await show()).querySelectorAll('a')).toHaveLength(15);
    expect((await show(true)).querySelectorAll('a')).toHaveLength(5);
    // Changes the shared environment object, so it comes after both counts, which need the
    // website's footer. Only the footer created next is expected to be empty.
    Object.assign(libraryEnvironment, { isMobileApp: true });
    expect((await show()).textContent).toBe('');
  });
});
