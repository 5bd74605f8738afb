import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastService } from './toast.service';

describe('toasts', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('disappear after four seconds, or persistent ones with the next page or toast', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const service = TestBed.inject(ToastService);
    const shown = () => service.toasts().map(({ message }) => message);

    service.presentToast('first');
    service.presentToast('lasting', true);
    vi.advanceTimersByTime(4000);
    expect(shown()).toEqual(['lasting']);

    service.presentToast('next', true);
    expect(shown()).toEqual(['next']);
    await TestBed.inject(Router).navigateByUrl('/');
    expect(shown()).toEqual([]);
  });

  it('repeating a message restarts its time instead of showing it twice', () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const service = TestBed.inject(ToastService);

    service.presentToast('canceled');
    vi.advanceTimersByTime(3000);
    service.presentToast('canceled');
    vi.advanceTimersByTime(3000);
    expect(service.toasts()).toHaveLength(1);
    vi.advanceTimersByTime(1000);
    expect(service.toasts()).toEqual([]);
  });

  it('disappear when the guest opens the page they link to', async () => {
    const routes = ['menu', 'bag'].map((path) => ({ path, children: [] }));
    TestBed.configureTestingModule({ providers: [provideRouter(routes)] });
    const service = TestBed.inject(ToastService);
    const router = TestBed.inject(Router);

    service.presentToast('added', false, 4000, { link: { text: 'View bag', opens: '/bag' } });
    await router.navigateByUrl('/menu');
    expect(service.toasts()).toHaveLength(1);
    await router.navigateByUrl('/bag');
    expect(service.toasts()).toEqual([]);
  });
});
