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
  const presentToast = vi.spyOn(TestBed.inject(ToastService), 'presentToast');
  const errors = TestBed.inject(ChunkLoadErrors);

  errors.handlePageFailure('/order/my-bag');
  errors.handleFailure();
  await new Promise((resolve) => setTimeout(resolve, 100));

  expect(fetch).toHaveBeenCalledTimes(2);
  const texts = presentToast.mock.calls.map(([text]) => text);
  expect(texts.filter((text) => text === translate('Kiosk.updated'))).toHaveLength(1);
  script.remove();
  fetch.mockRestore();
});
