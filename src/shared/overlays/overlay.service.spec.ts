import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import type { ModalOptions } from '@ionic/angular';
import { HttpErrorResponse } from '@angular/common/http';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { BusyScreen } from '../busy/busy-screen';
import { ToastService } from '../toasts/toast.service';
import { ModalPresenter } from './modal-presenter';
import { ModalWithResult, OverlayService } from './overlay.service';

/** Replaces Ionic's modal, which needs a browser. */
class FakeModal {
  private leave!: (dismissal: { data: unknown }) => void;
  private readonly left = new Promise((resolve) => (this.leave = resolve));
  readonly onWillDismiss = () => this.left;
  readonly onDidDismiss = () => this.left;

  constructor(readonly options: ModalOptions) {}

  async dismiss(data: unknown, role: string) {
    const { canDismiss } = this.options;
    if (typeof canDismiss === 'function' && (await canDismiss(data, role))) this.leave({ data });
  }
}

describe('modals', () => {
  const window = class {} as unknown as Type<ModalWithResult>;
  let modals: FakeModal[];
  let overlays: OverlayService;

  beforeEach(() => {
    modals = [];
    const present = async (options: ModalOptions) => {
      modals.push(new FakeModal(options));
      return modals.at(-1);
    };
    TestBed.configureTestingModule({
      providers: [
        provideAppStore(),
        provideRouter([
          { path: 'closed', canActivate: [() => false], children: [] },
          { path: 'slow', canActivate: [() => new Promise<boolean>(() => {})], children: [] },
          { path: '**', children: [] },
        ]),
        { provide: ModalPresenter, useValue: { present } },
      ],
    });
    overlays = TestBed.inject(OverlayService);
  });

  const opened = (count: number) => vi.waitFor(() => expect(modals).toHaveLength(count));
  const toasts = () => TestBed.inject(ToastService).toasts();

  /** Presses Android's back button. Returns whether the page below would get the event. */
  async function pressBack(): Promise<boolean> {
    const handlers: (() => unknown)[] = [];
    // Ignores Ionic's own handler (priority 0), which other tests may have left on the document.
    const register = (priority: number, handler: () => unknown) =>
      priority > 0 && handlers.push(handler);
    document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
    handlers.forEach((handler) => handler());
    return !handlers.length;
  }

  it('back button answers a question with "No", but does not close a forced update', async () => {
    const answer = overlays.confirm({ title: 'Empty the bag?', cancelButtonText: 'No' });
    await opened(1);
    expect(await pressBack()).toBe(false);
    expect(await answer).toBe(false);
    expect(await pressBack()).toBe(true);

    const update = vi.fn();
    void overlays.confirm({ title: 'Update', dismissible: false }).then(update);
    await opened(2);
    expect(await pressBack()).toBe(false);
    await waitForRequests();
    expect(update).not.toHaveBeenCalled();
    modals[1]!.options.componentProps!['onOk']();
    await vi.waitFor(() => expect(update).toHaveBeenCalledWith(true));
  });

  it('a modal without a tap waits until the others are closed', async () => {
    const asked = overlays.confirm({ title: 'Empty the bag?', cancelButtonText: 'No' });
    await opened(1);
    const offered = overlays.show(window, {}, { afterOthers: true });
    const news = overlays.confirm({ title: 'Sold out' });
    await opened(2);

    await pressBack();
    await news;
    // In browsers, a step back that closes a modal is a canceled navigation.
    await TestBed.inject(Router).navigateByUrl('/closed');
    const begun = asked.then(() => TestBed.inject(BusyScreen).show());
    await pressBack();
    const uncover = await begun;
    // The work that the answer started may open another page.
    await waitForRequests();
    expect(modals).toHaveLength(2);
    uncover();
    await opened(3);
    expect(modals[2]!.options.component).toBe(window);
    await pressBack();
    await offered;
  });

  it.each([
    { guest: 'has left', pages: ['/menu'] },
    { guest: 'has left and returned', pages: ['/menu', '/'] },
    { guest: 'is leaving', pages: [], next: '/slow' },
  ])('a modal without a tap does not open if the guest $guest', async ({ pages, next }) => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/');
    void overlays.confirm({ title: 'Sold out' });
    await opened(1);
    const offered = overlays.show(window, {}, { afterOthers: true });
    for (const page of pages) await router.navigateByUrl(page);
    if (next) void router.navigateByUrl(next);

    await pressBack();
    await offered;
    expect(modals).toHaveLength(1);
  });

  it('back button is ignored while the busy screen shows', async () => {
    const answer = overlays.confirm({ title: 'Order Time' });
    await opened(1);
    const left = vi.fn();
    void answer.then(left);
    const uncover = TestBed.inject(BusyScreen).show();
    expect(await pressBack()).toBe(false);
    await waitForRequests();
    expect(left).not.toHaveBeenCalled();
    uncover();
    await pressBack();
    await answer;
  });

  it('an open modal hides the busy screen', async () => {
    const { loading } = TestBed.inject(StoreHandle).localAppState;
    void TestBed.inject(BusyScreen).showDuring(() => overlays.confirm({ title: 'Empty the bag?' }));
    expect(loading()).toBe(true);

    await opened(1);
    await vi.waitFor(() => expect(loading()).toBe(false));
    await pressBack();
  });

  it('each press of Escape closes one modal', async () => {
    const left: string[] = [];
    void overlays.show(window).then(() => left.push('below'));
    await opened(1);
    void overlays.confirm({ title: 'Sure?' }).then(() => left.push('above'));
    await opened(2);

    const frameworkListener = vi.fn();
    document.addEventListener('keydown', frameworkListener);
    const press = (repeat = false) =>
      document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', repeat }));
    press();
    press(true);
    await vi.waitFor(() => expect(left).toEqual(['above']));
    press();
    await vi.waitFor(() => expect(left).toEqual(['above', 'below']));
    expect(frameworkListener).not.toHaveBeenCalled();
    document.removeEventListener('keydown', frameworkListener);
  });

  it('tapping twice opens a question once', async () => {
    const question = { title: 'Sign out?', cancelButtonText: 'No' };
    const [first, second] = [overlays.confirm(question), overlays.confirm(question)];
    await opened(1);
    modals[0]!.options.componentProps!['onOk']();
    expect(await Promise.all([first, second])).toEqual([true, false]);
  });

  it("if a modal's code fails to load, a toast tells the guest", async () => {
    const lost = Promise.reject(new TypeError('Failed to fetch'));
    expect(await overlays.show(lost as Promise<Type<ModalWithResult>>)).toBeUndefined();
    expect(toasts()).toMatchObject([{ message: 'This could not be loaded. Please try again.' }]);

    TestBed.inject(ModalPresenter).present = () => Promise.reject(new TypeError('Failed to fetch'));
    await overlays.alertFailure({ message: 'Sold out.' });
    expect(toasts().at(-1)).toMatchObject({ message: 'Sold out.' });
  });

  it.each([
    {
      what: "the server's message with escaped HTML",
      failure: new HttpErrorResponse({ error: { message: 'See &lt;a href="//x">us&lt;/a>' } }),
      told: 'See &lt;a href=&quot;//x&quot;&gt;us&lt;/a&gt;',
    },
    {
      what: 'a general message instead of a technical one',
      failure: new TypeError('Cannot read properties of null'),
      told: 'That did not work. Please try again.',
    },
  ])('a failed request shows $what', async ({ failure, told }) => {
    void overlays.alertFailure(failure);
    await opened(1);
    expect(modals[0]!.options.componentProps).toMatchObject({ description: told });
  });
});
