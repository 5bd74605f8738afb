import { TestBed } from '@angular/core/testing';
import { ENVIRONMENT, libraryEnvironment } from '../../core/config/environment';
import { BotProtection } from './bot-protection';

describe('the bot protection', () => {
  const pxScriptUrl = 'https://protection.test/main.js';
  const script = () => document.head.querySelector(`script[src="${pxScriptUrl}"]`);

  it.each([
    { settings: { pxEnabled: true, pxAppId: '' }, loads: false },
    { settings: { pxEnabled: false, pxAppId: 'PXabc' }, loads: false },
    { settings: { pxEnabled: true, pxAppId: 'PXabc' }, loads: true },
  ])('loads: $loads with $settings', async ({ settings, loads }) => {
    const environment = { ...libraryEnvironment, ...settings, pxScriptUrl };
    TestBed.configureTestingModule({
      providers: [{ provide: ENVIRONMENT, useValue: environment }],
    });
    const started = TestBed.inject(BotProtection).start();
    if (!loads) await started;

    await vi.waitFor(() => expect(script() !== null).toBe(loads));
    expect('_pxAppId' in window).toBe(loads);
    script()?.remove();
  });
});
