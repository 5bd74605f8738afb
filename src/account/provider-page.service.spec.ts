import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../api/testing/set-up-api';
import { ProviderPage } from './provider-page.service';

it('a callback URL that the phone sends twice resolves the pending sign-in once', async () => {
  setUpFakeApi();
  const page = TestBed.inject(ProviderPage);
  const callback = (code: string) => new URL(`https://shop.example/oauth/callback?code=${code}`);
  expect(page.handleCallback(callback('a'))).toBe(false);

  const answer = page.waitForResponse();
  expect([page.handleCallback(callback('b')), page.handleCallback(callback('b'))]).toEqual([
    true,
    true,
  ]);
  expect(await answer).toEqual({ code: 'b' });
  expect(page.handleCallback(callback('c'))).toBe(false);
});
