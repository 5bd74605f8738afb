type Refuse = (error: { code: number }) => void;

/** Plays a device that is asked where it is, and answers when a test says so. */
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
    /** 1: its owner does not want to; 3: it took too long. */
    async refuses(code: number): Promise<void> {
      (await next()).reject({ code });
    },
  };
}
