/*
 * Compares the flags of the four builds and checks where the default URLs point.
 */
import { environment as kiosk } from './builds/kiosk';
import { environment as local } from './builds/local';
import { environment as phone } from './builds/phone';
import { environment as web } from './builds/web';

describe('the builds', () => {
  // The local row relies on a test page without Capacitor's plugin headers and with a host other
  // than kiosk.localhost.
  it.each([
    { name: 'web', record: web, isMobileApp: false, isKiosk: false, production: true },
    { name: 'phone', record: phone, isMobileApp: true, isKiosk: false, production: true },
    { name: 'kiosk', record: kiosk, isMobileApp: false, isKiosk: true, production: true },
    { name: 'local', record: local, isMobileApp: false, isKiosk: false, production: false },
  ])('the $name build has the flags of its platform', ({ name: _name, record, ...expected }) => {
    // Native HTTP must go along with `isMobileApp`, so the rows don't list it. Other settings may
    // differ freely.
    expect(record).toMatchObject({ ...expected, enableNativeHTTP: expected.isMobileApp });
  });

  it('without deployment settings, all URLs point to one server', () => {
    const { origin } = new URL(web.apiBaseUrl);
    const { radarBaseUrl, oloCheckoutJs, pciProxyJs, pxScriptUrl, s3CDNUrl } = web;
    for (const address of [radarBaseUrl, oloCheckoutJs, pciProxyJs, pxScriptUrl, s3CDNUrl]) {
      expect(address).toContain(`${origin}/`);
    }
  });
});
