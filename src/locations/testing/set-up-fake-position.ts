type Refuse = (error: { code: number }) => void;

/** Fakes the browser's geolocation. Each request waits until the test answers or rejects it. */
export function setUpFakePosition(permission: 'granted' | 'prompt' | 'denied' = 'granted') {
  const asked: { resolve: PositionCallback; reject: Refuse }[] = [];
  vi.stubGlobal('navigator', {
    ...{ userAgent: navigator.userAgent, onLine: true },
    permissions: { query: async () => ({ state: permission }) },
    geolocation: {
      getCurrentPosition: (resolve: PositionCallback, reject: Refuse) =>
        asked.push({ resolve, reject }),
    },
  });
  const next = () => vi.waitUntil(() => asked.shift());
  return {
    async isAt(latitude: number, longitude: number): Promise<void> {
      const { resolve } = await next();
      resolve({ coords: { latitude, longitude } } as GeolocationPosition);
    },
    /** Code 1 is a denied permission, 3 a timeout. */
    async refuses(code: number): Promise<void> {
      (await next()).reject({ code });
    },
  };
}
