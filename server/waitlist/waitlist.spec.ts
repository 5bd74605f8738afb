import { describe, expect, it } from 'vitest';
import { MINUTE } from '../platform/local-time.ts';
import { openPlatform } from '../testing/open-platform.ts';
import type { PartyStatus } from './party.ts';

const eva = {
  name: 'Eva Lee',
  phone: '+12175550166',
  email: 'eva@example.com',
  party_size: 3,
  merchant_id: 'm-1001',
  custom_fields: { special_request: ['Highchair'] },
};
const path = '/api/olo-engage/guest/waitlist';

async function joinLine() {
  const { platform, call } = openPlatform();
  const { body } = await call('POST', path, eva);
  return {
    party: body.party,
    place: body.position.waitlist_position,
    ask: (method: 'GET' | 'PATCH' | 'DELETE', change?: object) =>
      call(method, `${path}/${body.party.id}`, change),
    set: (status: PartyStatus) => platform.waitlist.change(body.party.id, { status }),
    wait: (minutes: number) => platform.clock.set(platform.clock.now() + minutes * MINUTE),
  };
}

describe('a party on the waitlist', () => {
  it('moves up, is notified, is seated and is removed two hours later', async () => {
    const { party, place, ask, wait } = await joinLine();
    expect(party).toMatchObject({ status: 'WAITING', wait_min: 15, wait_max: 25 });
    expect(place).toBe(4);

    const seen = [];
    for (const minutes of [2, 2, 2, 2, 4, 119]) {
      wait(minutes);
      const { body } = await ask('GET');
      seen.push([body.party.status, body.position.waitlist_position]);
    }
    expect(seen).toEqual([
      ['WAITING', 3],
      ['WAITING', 2],
      ['WAITING', 1],
      ['NOTIFIED', 1],
      ['SEATED', 1],
      ['SEATED', 1],
    ]);
    wait(1);
    expect((await ask('GET')).status).toBe(404);
  });

  it('keeps its place when a notification is undone', async () => {
    const { ask, set, wait } = await joinLine();
    set('NOTIFIED');
    set('WAITING');
    wait(4);

    const { body } = await ask('GET');
    expect([body.party.status, body.position.waitlist_position]).toEqual(['WAITING', 2]);
  });

  it('can change its size, check in and leave', async () => {
    const { ask } = await joinLine();

    const changed = await ask('PATCH', { party_size: 4, custom_fields: { special_request: null } });
    expect(changed.body.party).toMatchObject({
      party_size: 4,
      custom_fields: { special_request: null },
    });

    const arrived = await ask('PATCH', { status: 'CHECKED_IN' });
    expect(arrived.body.party.status).toBe('CHECKED_IN');

    const left = await ask('DELETE');
    expect(left.body.party).toMatchObject({
      status: 'CANCELED',
      deleted_at: '2026-03-10T14:00:00.000Z',
    });
  });

  it.each([
    { what: 'a refused phone', change: { phone: '+12175550100' }, status: 422 },
    { what: 'half a phone', change: { phone: '+1217555' }, status: 422 },
    { what: 'no phone', change: { phone: '+1' }, status: 200 },
    { what: 'a closed restaurant', change: { merchant_id: 'm-1003' }, status: 400 },
    { what: 'no online orders', change: { merchant_id: 'm-1005' }, status: 200 },
    { what: 'nobody', change: { party_size: 0 }, status: 400 },
  ])('gets $status when joining with $what', async ({ change, status }) => {
    expect((await openPlatform().call('POST', path, { ...eva, ...change })).status).toBe(status);
  });
});
