import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { plugins, walletPlugin } from './phone-plugins.ts';

type Options = Record<string, unknown>;
type Answer = unknown | ((options: Options) => unknown);

interface PluginCall {
  method: string;
  options: Options;
}

const bridge = readFileSync(
  createRequire(import.meta.url).resolve(
    '@capacitor/android/capacitor/src/main/assets/native-bridge.js',
  ),
  'utf8',
);
const userAgents = {
  android:
    'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 Chrome/140.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
};

export type PhoneSystem = keyof typeof userAgents;

/**
 * Simulates the phone that runs the installed app. It adds Capacitor's native bridge to the page
 * and responds to plug-in calls. By default, all permissions are granted.
 */
export class PlayedPhone {
  private readonly answers = new Map<string, Answer>();
  private readonly received = new Map<string, PluginCall[]>();

  private constructor(private readonly page: Page) {}

  static async around(page: Page, system: PhoneSystem): Promise<PlayedPhone> {
    const phone = new PlayedPhone(page);
    await page.exposeFunction('askPhone', (plugin: string, method: string, options: Options) =>
      phone.handleCall(plugin, method, options),
    );
    await page.addInitScript(openBridge, { system, userAgent: userAgents[system] });
    await page.addInitScript(bridge);
    await page.addInitScript(announcePlugins, plugins);
    phone.answer('Device', 'getInfo', {
      platform: system,
      operatingSystem: system,
      osVersion: '18',
    });
    // The browser reports the URL of each page except the first.
    phone.answer('InAppBrowser', 'openInWebView', () =>
      phone.send('InAppBrowser', 'browserPageLoaded'),
    );
    return phone;
  }

  /** Adds a wallet. Call this before the app starts. */
  async installWallet(): Promise<void> {
    await this.page.addInitScript(announcePlugins, walletPlugin);
    // The wallet is ready as soon as its plug-in is initialized, and only says so the first time.
    let ready: Promise<void> | undefined;
    this.answer(
      'OloPaySDK',
      'initialize',
      () => (ready ??= this.send('OloPaySDK', 'digitalWalletReadyEvent')),
    );
  }

  /**
   * Sets the response of a plug-in method. A function gets the options of the call, and may throw.
   */
  answer(plugin: string, method: string, answer: Answer): void {
    this.answers.set(`${plugin}.${method}`, answer);
  }

  /**
   * Makes searches for the position fail until the returned function is called. After each failure,
   * the phone ignores searches until the app calls `clearWatch`, as iPhones do.
   */
  failToFindPosition(): () => void {
    const search = 'Geolocation.getCurrentPosition';
    let isFailing = true;
    let isStuck = false;
    this.answers.set('Geolocation.clearWatch', () => void (isStuck = false));
    this.answers.set(search, () => {
      if (isStuck) return new Promise(() => undefined);
      if (!isFailing) return defaultAnswers[search];
      isStuck = true;
      throw new Error('There was en error trying to obtain the location.');
    });
    return () => void (isFailing = false);
  }

  /** Returns the calls to a plug-in so far, without listeners. */
  calls(plugin: string, method?: string): PluginCall[] {
    const calls = this.received.get(plugin) ?? [];
    return method ? calls.filter((call) => call.method === method) : calls;
  }

  /** Sends an event of a plug-in, once the app listens to it. */
  async send(plugin: string, event: string, data: object = {}): Promise<void> {
    if (event === 'appStateChange') this.answer(plugin, 'getState', data);
    await this.page.waitForFunction(
      ([plugin, event]) => window.playedPhone.isHeard(plugin, event),
      [plugin, event] as const,
    );
    await this.page.evaluate(
      ([plugin, event, data]) => window.playedPhone.send(plugin, event, data),
      [plugin, event, data] as const,
    );
  }

  /** Presses Android's back button. */
  async pressBack(): Promise<void> {
    await this.page.evaluate(() => window.Capacitor.triggerEvent('backbutton', 'document'));
  }

  private async handleCall(plugin: string, method: string, options: Options): Promise<object> {
    this.received.set(plugin, [...this.calls(plugin), { method, options }]);
    const name = `${plugin}.${method}`;
    const answer = this.answers.get(name) ?? defaultAnswers[name];
    try {
      const data: unknown = await (typeof answer === 'function' ? answer(options) : answer);
      return { success: true, data };
    } catch (failure) {
      return { success: false, error: { message: (failure as Error).message } };
    }
  }
}

export interface NativeRequest {
  url: string;
  method?: string;
  headers?: Record<string, string>;
  data?: object;
}

/** Sends a request as the phone's native HTTP client does, and follows redirects. */
export async function sendNatively({ url, method, headers, data }: NativeRequest) {
  const body = data && JSON.stringify(data);
  const response = await fetch(url, { method, headers, body });
  const text = await response.text();
  const isJson = response.headers.get('content-type')?.includes('json');
  return {
    url: response.url,
    status: response.status,
    headers: Object.fromEntries(response.headers),
    data: isJson ? JSON.parse(text) : text,
  };
}

const defaultAnswers: Record<string, Answer> = {
  'App.getInfo': { id: 'com.mornvale.ordering', name: 'Mornvale', build: '1', version: '99.0.0' },
  'App.getState': { isActive: true },
  'AdvertisingId.requestTracking': { value: 'Authorized' },
  'Device.getId': { identifier: 'played-phone' },
  'FirebaseRemoteConfig.getString': { value: '' },
  'Geolocation.checkPermissions': { location: 'granted', coarseLocation: 'granted' },
  'Geolocation.requestPermissions': { location: 'granted', coarseLocation: 'granted' },
  'Geolocation.getCurrentPosition': {
    timestamp: 0,
    coords: { latitude: 40.4, longitude: -87.6, accuracy: 10 },
  },
  'LocalNotifications.checkPermissions': { display: 'granted' },
  'LocalNotifications.requestPermissions': { display: 'granted' },
  'NativeSettings.open': { status: true },
  'PushNotifications.checkPermissions': { receive: 'granted' },
  'PushNotifications.requestPermissions': { receive: 'granted' },
  'Radar.startTrip': { status: 'SUCCESS' },
  'ScreenBrightness.getBrightness': { brightness: 0.5 },
};

interface NativeCall {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Options;
}

declare global {
  interface Window {
    Capacitor: { triggerEvent(event: string, target: string): void };
    askPhone(plugin: string, method: string, options: Options): Promise<object>;
    playedPhone: {
      isHeard(plugin: string, event: string): boolean;
      send(plugin: string, event: string, data: object): void;
    };
  }
}

/** Runs in the page before all other scripts. Provides the native end of the bridge. */
function openBridge({ system, userAgent }: { system: PhoneSystem; userAgent: string }): void {
  const listeners = new Map<string, Set<string>>();
  const native = { DEBUG: false, isLoggingEnabled: false, Plugins: {} } as {
    fromNative?(result: object): void;
    triggerEvent?(event: string, target: string): void;
  };

  async function receive({ callbackId, pluginId, methodName, options }: NativeCall): Promise<void> {
    const key = `${pluginId}.${options?.['eventName']}`;
    if (methodName === 'addListener') {
      listeners.set(key, (listeners.get(key) ?? new Set()).add(callbackId));
    } else if (methodName === 'removeListener') {
      listeners.get(key)?.delete(options['callbackId'] as string);
    } else {
      const result = await window.askPhone(pluginId, methodName, options);
      native.fromNative?.({ callbackId, pluginId, methodName, ...result });
    }
  }

  const postMessage = (call: string | NativeCall) => {
    const { type, ...received } = typeof call === 'string' ? JSON.parse(call) : call;
    if (!type || type === 'message') void receive(received);
  };
  Object.defineProperty(navigator, 'userAgent', { get: () => userAgent });
  Object.assign(window, {
    Capacitor: native,
    ...(system === 'android'
      ? { androidBridge: { postMessage } }
      : { webkit: { messageHandlers: { bridge: { postMessage } } } }),
    playedPhone: {
      isHeard: (plugin: string, event: string) => !!listeners.get(`${plugin}.${event}`)?.size,
      send(plugin: string, event: string, data: object & { isActive?: boolean }) {
        for (const callbackId of listeners.get(`${plugin}.${event}`) ?? []) {
          native.fromNative?.({ callbackId, success: true, save: true, data: { ...data } });
        }
        if (event !== 'appStateChange') return;
        native.triggerEvent?.(data.isActive ? 'resume' : 'pause', 'document');
      },
    },
  });
}

/** Runs in the page. Adds plug-ins to the list of the native side. */
function announcePlugins(plugins: Record<string, string>): void {
  const forAll = 'checkPermissions requestPermissions removeAllListeners';
  const { Capacitor } = window as unknown as { Capacitor: { PluginHeaders?: object[] } };
  const added = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      { name: 'addListener' },
      { name: 'removeListener' },
      ...`${forAll} ${methods}`.split(' ').map((name) => ({ name, rtype: 'promise' })),
    ],
  }));
  Capacitor.PluginHeaders = [...(Capacitor.PluginHeaders ?? []), ...added];
}
