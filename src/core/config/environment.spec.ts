import { environment as kiosk } from './builds/kiosk';
import { environment as phone } from './builds/phone';
import { environment as web } from './builds/web';

describe('the builds', () => {
  it.each([
    { name: 'web', record: web, isMobileApp: false, isKiosk: false },
    { name: 'phone', record: phone, isMobileApp: true, isKiosk: false },
    { name: 'kiosk', record: kiosk, isMobileApp: false, isKiosk: true },
  ])('say where they run: $name', ({ record, isMobileApp, isKiosk }) => {
    expect(record).toMatchObject({ isMobileApp, isKiosk });
  });
});
