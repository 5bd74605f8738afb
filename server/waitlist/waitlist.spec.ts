import { describe, expect, it } from 'vitest';
import { MINUTE } from '../platform/local-time.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';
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

async function joinWaitlist() {
  const { platform, call } = setUpPlatform();
  const { body } = await call('POST', path, eva);
  return {
    party: body.party,
    place: body.position.waitlist_position,
    send: (method: 'GET' | 'PATCH' | 'DELETE', change?: object) =>
      call(method, `${path}/${body.party.id}`, change),
    set: (status: PartyStatus) => platform.waitlist.change(body.party.id, { status }),
    wait: (minutes: number) => platform.clock.set(platform.clock.now() + minutes * MINUTE),
  };
}

describe('a party on the waitlist', () => {
  it('moves up, is notified, is seated and is removed two hours later', async () => {
    const { party, place, send, wait } = await joinWaitlist();
    expect(party).toMatchObject({ status: 'WAITING', wait_min: 15, wait_max: 25 });
    expect(place).toBe(4);

    const seen = [];
    for (const minutes of [2, 2, 2, 2, 4, 119]) {
      wait(minutes);
      const { body } = await send('GET');
      seen.push([body.party.status, body.position.waitlist_position]);
    }
    expect(seen).toEqual([
      ['WAITING', 3],
      ['WAITING', 2],
      ['WAITING', 1],
      ['NOTIFIED', undefined],
      ['SEATED', undefined],
      ['SEATED', undefined],
    ]);
    wait(1);
    expect((await send('GET')).status).toBe(404);
  });

  it('keeps its place when a notification is undone', async () => {
    const { send, set, wait } = await joinWaitlist();
    set('NOTIFIED');
    set('WAITING');
    wait(4);

    const { body } = await send('GET');
    expect([body.party.status, body.position.waitlist_position]).toEqual(['WAITING', 2]);
  });

  it('can change its size, check in and leave', async () => {
    const { send } = await joinWaitlist();

    const changed = await send('PATCH', {
      party_size: 4,
      custom_fields: { special_request: null },
    });
    expect(changed.body.party).toMatchObject({
      party_size: 4,
      custom_fields: { special_request: null },
    });

    const arrived = await send('PATCH', { status: 'CHECKED_IN' });
    expect(arrived.body.party.status).toBe('CHECKED_IN');

    const left = await send('DELETE');
    expect(left.body.party).toMatchObject({
      status: 'CANCELED',
      deleted_at: '2026-03-10T14:00:00.000Z',
    });
  });

  it.each([
    { what: 'a rejected phone', change: { phone: '+12175550100' }, status: 422 },
    { what: 'an incomplete phone', change: { phone: '+1217555' }, status: 422 },
    { what: 'no phone', change: { phone: '+1' }, status: 200 },
    { what: 'a closed restaurant', change: { merchant_id: 'm-1003' }, status: 400 },
    { what: 'a restaurant without online orders', change: { merchant_id: 'm-1005' }, status: 200 },
    { what: 'a party of 0', change: { party_size: 0 }, status: 400 },
  ])('gets $status when joining with $what', async ({ change, status }) => {
    expect((await setUpPlatform().call('POST', path, { ...eva, ...change })).status).toBe(status);
  });
});
