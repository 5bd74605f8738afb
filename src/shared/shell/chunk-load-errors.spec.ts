import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpFakeApi } from '../../api/testing/set-up-api';
import { translate } from '../../core/texts/translate';
import { ToastService } from '../toasts/toast.service';
import { ChunkLoadErrors } from './chunk-load-errors';

it('a kiosk shows one notice of a new release, even if several files are missing', async () => {
  setUpFakeApi({ isKiosk: true });
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
  await TestBed.inject(Router).navigateByUrl('/menu');
  const script = Object.assign(document.createElement('script'), { type: 'x', src: 'main-old.js' });
  document.head.append(script);
  const fetch = vi.spyOn(window, 'fetch');
  fetch.mockImplementation(async () => new Response('<script src="main-next.js">'));
  const { toasts } = TestBed.inject(ToastService);
  const notices = () => toasts().filter(({ message }) => message === translate('Kiosk.updated'));
  const errors = TestBed.inject(ChunkLoadErrors);

  errors.handlePageFailure('/order/my-bag');
  errors.handleFailure();
  await vi.waitFor(() => expect(notices()).toHaveLength(1));
  const [notice] = notices();
  errors.handlePageFailure('/order/my-bag');
  await new Promise((resolve) => setTimeout(resolve, 100));

  expect(fetch).toHaveBeenCalledTimes(2);
  expect(notices()[0]).toBe(notice);
  script.remove();
  fetch.mockRestore();
});
