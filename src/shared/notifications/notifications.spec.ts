/*
 * Tests local and push notifications against fake Capacitor plug-ins. The fakes share one object,
 * through which the tests open or close the app, catch scheduled notifications and fire the
 * plug-ins' events, while the fake phone resumes the app and answers alerts.
 */
import { TestBed } from '@angular/core/testing';
import { CuvelPushProviders, PushProvider } from '../../core/push/push-provider';
import { FakePhone } from '../device/testing/fake-phone';
import { LocalNotificationService } from './local-notification.service';
import { PushNotificationService } from './push-notification.service';

/**
 * Vitest moves vi.mock calls above the imports, so the object that their factories use must be
 * hoisted, too.
 */
const plugins = vi.hoisted(() => ({
  isActive: false,
  schedule: vi.fn(async (_options: { notifications: object[] }) => undefined),
  clearTray: vi.fn(async () => undefined),
  register: vi.fn(async () => undefined),
  listeners: new Map<string, (event: object) => void>(),
}));
/**
 * Answers both plug-ins: local notifications read "display", push notifications read "receive". It
 * isn't hoisted, which works because the services import these plug-ins only when they need them,
 * after this line has run.
 */
const granted = async () => ({ display: 'granted', receive: 'granted' });
// Returns the shared object itself, so a change of isActive shows in the next getState().
vi.mock('@capacitor/app', () => ({ App: { getState: async () => plugins } }));
vi.mock('@capacitor/keyboard', () => ({ Keyboard: { addListener: async () => undefined } }));
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: { checkPermissions: granted, schedule: plugins.schedule },
}));
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: {
    checkPermissions: granted,
    // Keeps the listeners by event name, so that a test can fire an event itself.
    addListener: async (name: string, listener: () => void) =>
      void plugins.listeners.set(name, listener),
    register: plugins.register,
    removeAllDeliveredNotifications: plugins.clearTray,
  },
}));

describe('notifications', () => {
  it('a notification shows while the app is closed, and its second message in the app', async () => {
    const phone = new FakePhone();
    // Not awaited here, because the promise settles only after the guest has answered the second
    // message.
    const answer = TestBed.inject(LocalNotificationService).sendCustomNotification(
      { header: 'Nearly there', message: 'Open the app.' },
      { header: 'Wrong place?', message: 'You are at Foundry Row.', actions: [{ title: 'Go on' }] },
    );
    await vi.waitFor(() => expect(plugins.schedule).toHaveBeenCalledOnce());
    expect(plugins.schedule.mock.lastCall?.[0].notifications[0]).toMatchObject({
      id: 1,
      title: 'Nearly there',
      body: 'Open the app.',
    });

    // Must come before the resume. With the app still closed, the second message would be
    // scheduled as a notification instead of opening an alert.
    plugins.isActive = true;
    phone.resume.next();
    const alert = await phone.answer(true);
    expect(alert).toMatchObject({ title: 'Wrong place?', button: 'Go on' });
    expect(await answer).toBe(true);
  });

  // An iPhone's token is saved as apnToken only, while Android's goes into two fields.
  it.each([
    { system: 'ios', tokens: { apnToken: 'token-1', gcmTokenReadability: false } },
    {
      system: 'android',
      tokens: { gcmToken: 'token-1', fcmToken: 'token-1', gcmTokenReadability: true },
    },
  ] as const)(
    'on $system, the push token is saved and push messages reach the providers',
    async ({ system, tokens }) => {
      const phone = new FakePhone(system);
      const provider = new PushProvider();
      const received = vi.spyOn(provider, 'onPushNotificationReceived');
      const opened = vi.spyOn(provider, 'pushNotificationActionPerformed');
      TestBed.configureTestingModule({
        providers: [{ provide: CuvelPushProviders, useValue: [provider] }],
      });
      // Once this resolves, all listeners are registered and can be fired below.
      await TestBed.inject(PushNotificationService).start();
      expect(plugins.register).toHaveBeenCalled();

      const news = { title: 'Pancakes are back' };
      plugins.listeners.get('pushNotificationReceived')?.(news);
      expect(received).toHaveBeenCalledWith(news);
      plugins.listeners.get('pushNotificationActionPerformed')?.({ notification: news });
      expect(opened).toHaveBeenCalledWith({ notification: news });

      plugins.listeners.get('registration')?.({ value: 'token-1' });
      expect(phone.state.pushTokens).toMatchObject(tokens);

      // Starting has already cleared the tray once, so forget that call and count only the one
      // after the resume.
      plugins.clearTray.mockClear();
      phone.resume.next();
      await vi.waitFor(() => expect(plugins.clearTray).toHaveBeenCalledOnce());
    },
  );
});
