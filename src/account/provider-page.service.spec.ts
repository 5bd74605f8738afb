import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../api/testing/set-up-api';
import { ProviderPage } from './provider-page.service';

it('a callback URL that the phone sends twice resolves the pending sign-in once', async () => {
  setUpFakeApi();
  const page = TestBed.inject(ProviderPage);
  const callback = (code: string) => new URL(`https://shop.example/oauth/callback?code=${code}`);
  expect(page.receive(callback('a'))).toBe(false);

  const answer = page.answer();
  expect([page.receive(callback('b')), page.receive(callback('b'))]).toEqual([true, true]);
  expect(await answer).toEqual({ code: 'b' });
  expect(page.receive(callback('c'))).toBe(false);
});
