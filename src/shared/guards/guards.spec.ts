/*
 * Calls route guards directly, without navigating to the guarded page, and compares where they
 * send the guest. The tests put the basket, the restaurant and the last page into the store
 * through actions, and the guards read them from the same TestBed. The enter helper turns a
 * guard's answer into text, so one string comparison covers both staying and being redirected.
 */
import { TestBed } from '@angular/core/testing';
import {
  ActivatedRouteSnapshot,
  CanActivateFn,
  provideRouter,
  RedirectCommand,
  Router,
  RouterStateSnapshot,
} from '@angular/router';
import { setBasket, setLocation, setRedirect } from '../../core/state/app-state/app-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket, aLine, aRestaurant } from '../../core/testing/records';
import { StepBack } from '../shell/step-back';
import { BasketGuard, CurbsideInfoGuard } from './basket.guards';
import { MenuRedirectGuard } from './menu-redirect.guard';
import { AuthenticationGuard } from './sign-in.guards';

/**
 * The guards call inject(), so they need an injection context. The route snapshot is an empty
 * object and the state holds only the URL, so this helper suits only guards that read nothing else
 * from them.
 */
function enter(guard: CanActivateFn, url = '/') {
  const answer = TestBed.runInInjectionContext(() =>
    guard({} as ActivatedRouteSnapshot, { url } as RouterStateSnapshot),
  );
  if (answer === true) return 'stays';
  // AuthenticationGuard answers with a plain UrlTree, MenuRedirectGuard with a RedirectCommand
  // around one. Both end up as a path such as "/location/market-street/menu".
  return String(answer instanceof RedirectCommand ? answer.redirectTo : answer);
}

describe('route guards', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideAppStore()] });
  });

  // The steps share one store, so each expectation depends on the dispatches above it and the
  // order matters.
  it('without a basket, the bag redirects to the previous page of this visit', async () => {
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setRedirect('/location/market-street/menu'));
    expect(enter(BasketGuard, '/order/my-bag')).toBe('/order');
    // The same stored page gives "/order" before this navigation and the menu after it, because
    // only then does it count as a page of this visit.
    await TestBed.inject(Router).navigateByUrl('/');
    expect(enter(BasketGuard, '/order/my-bag')).toBe('/location/market-street/menu');
    // Now the stored page is the bag itself. Redirecting there would ask the same guard again, so
    // the fallback is expected.
    store.dispatch(setRedirect('/order/my-bag'));
    expect(enter(BasketGuard, '/order/my-bag')).toBe('/order');
    store.dispatch(setLocation(aRestaurant()));
    expect(enter(BasketGuard, '/order/my-bag')).toBe('/menu');
    store.dispatch(setRedirect('/order/confirmation'));
    expect(enter(BasketGuard, '/order/my-bag')).toBe('/');
    store.dispatch(setBasket(aBasket()));
    expect(enter(BasketGuard, '/order/my-bag')).toBe('stays');
  });

  // The first row uses all the defaults: coming from the confirmation, going back, no products.
  // Each other row changes just one of them, which is enough to stay.
  it.each([
    { what: 'going back from the confirmation to an empty bag', answer: '/' },
    { what: 'going back from the menu to the empty bag', from: '/menu', answer: 'stays' },
    { what: 'a tap on the icon of the empty bag', isBack: false, answer: 'stays' },
    { what: 'going back to the next bag', products: [aLine()], answer: 'stays' },
  ])(
    'after an order, $what: $answer',
    async ({ from = '/order/confirmation', isBack = true, products = [], answer }) => {
      const store = TestBed.inject(StoreHandle);
      await TestBed.inject(Router).navigateByUrl('/');
      store.dispatch(setRedirect(from));
      store.dispatch(setBasket(aBasket({ products })));
      vi.spyOn(TestBed.inject(StepBack), 'isUnderWay').mockReturnValue(isBack);
      expect(enter(BasketGuard, '/order/my-bag')).toBe(answer);
    },
  );

  it('"/menu" opens the menu of the bag or, if that is empty, the last one viewed', () => {
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setLocation(aRestaurant({ id: 7002, slug: 'lantern-hill' })));
    // The filled bag wins over the restaurant stored just before it. Once the bag has no products,
    // "lantern-hill" decides.
    store.dispatch(setBasket(aBasket()));
    expect(enter(MenuRedirectGuard)).toBe('/location/market-street/menu');
    store.dispatch(setBasket(aBasket({ products: [] })));
    expect(enter(MenuRedirectGuard)).toBe('/location/lantern-hill/menu');
  });

  it("signed-out guests can't open personal pages", () => {
    expect(enter(AuthenticationGuard, '/order/recents')).toBe('/');
  });

  // The field is required in all rows, yet only the empty vehicle make for curbside orders sends
  // the guest back to the bag.
  it.each([
    {
      label: 'Vehicle Make',
      value: '',
      scope: 'curbsidepickupordersonly',
      answer: '/order/my-bag',
    },
    { label: 'Vehicle Make', value: 'Kestrel', scope: 'curbsidepickupordersonly', answer: 'stays' },
    { label: 'Other details', value: '', scope: 'curbsidepickupordersonly', answer: 'stays' },
    { label: 'Gate code', value: '', scope: 'deliveryordersonly', answer: 'stays' },
  ])('checkout requires the vehicle: $label "$value", $scope', ({ answer, ...field }) => {
    const customfields = [{ id: 1, isrequired: true, ...field }];
    TestBed.inject(StoreHandle).dispatch(
      setBasket(aBasket({ deliverymode: 'curbside', customfields })),
    );
    expect(enter(CurbsideInfoGuard)).toBe(answer);
  });
});
