import type { BrowserContext } from '@playwright/test';

/**
 * Simulates the service that drives the printer of a kiosk. Returns the receipts printed so far.
 */
export async function playHardwareHub(context: BrowserContext): Promise<string[]> {
  const printed: string[] = [];
  const connection = { ConnectionToken: 'token', ConnectionId: 'id', ProtocolVersion: '2.1' };
  const patience = { KeepAliveTimeout: null, DisconnectTimeout: 30, TransportConnectTimeout: 5 };
  const answers: Record<string, object> = {
    negotiate: { ...connection, ...patience, Url: '/signalr', TryWebSockets: false },
    start: { Response: 'started' },
    connect: { C: '1', S: 1, M: [] },
    send: { I: '0' },
    abort: {},
  };
  await context.route('http://localhost:7000/**', async (route) => {
    const { pathname, searchParams } = new URL(route.request().url());
    const answer = answers[pathname.replace('/signalr/', '')];
    if (searchParams.get('transport') === 'serverSentEvents') return route.abort();
    // Long polling requests never get a response.
    if (!answer) return;

    const sent = new URLSearchParams(route.request().postData() ?? '').get('data');
    if (sent) {
      const { H: hub, M: method, A: details } = JSON.parse(sent);
      if (hub !== 'kioskhardwarehub' || method !== 'PrintHtml') return route.abort();
      printed.push(details.join(': '));
    }
    const headers = {
      'access-control-allow-origin': new URL(route.request().frame().url()).origin,
      'access-control-allow-credentials': 'true',
    };
    return route.fulfill({ json: answer, headers });
  });
  return printed;
}
