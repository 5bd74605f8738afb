import { TestBed } from '@angular/core/testing';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { DeviceService } from '../../shared/device/device.service';
import { BrazeService } from '../../shared/notifications/braze.service';
import { PushNotificationService } from '../../shared/notifications/push-notification.service';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { PushPermissionComponent } from './push-permission.component';

describe('the permission for push messages', () => {
  it('always shows the phone’s setting, even after a tap', async () => {
    let permission = 'denied';
    const settings: string[] = [];
    const push = {
      getPushPermissionStatus: async () => permission,
      requestPushPermissions: async () => permission,
    };
    setUpOverlays();
    TestBed.configureTestingModule({
      providers: [
        { provide: PushNotificationService, useValue: push },
        { provide: BrazeService, useValue: { setPushStatus: async () => undefined } },
        {
          provide: DeviceService,
          useValue: { openAppSettings: (of: string) => settings.push(of) },
        },
      ],
    });
    const screen = await openScreen(PushPermissionComponent);
    const box = screen.element.querySelector('input')!;
    const tap = async () => {
      box.click();
      await waitForRequests();
    };

    await tap();
    expect(box.checked).toBe(false);
    permission = 'granted';
    await tap();
    expect(box.checked).toBe(true);
    expect(settings).toEqual([]);
    await tap();
    expect(box.checked).toBe(true);
    expect(settings).toEqual(['notification']);
  });
});
