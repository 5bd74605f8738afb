import { Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import type { Party } from './party.ts';

const ById = Type.Object({ id: Type.String() });
const Size = Type.Integer({ minimum: 1, maximum: 12 });
const Requests = Type.Optional(
  Type.Union([
    Type.Object({
      special_request: Type.Optional(Type.Union([Type.Array(Type.String()), Type.Null()])),
    }),
    Type.Null(),
  ]),
);
const Joining = Type.Object({
  name: Type.String({ minLength: 1 }),
  phone: Type.String(),
  email: MaybeText,
  party_size: Size,
  merchant_id: Type.String(),
  custom_fields: Requests,
});
const Change = Type.Object({
  party_size: Type.Optional(Size),
  custom_fields: Requests,
  status: Type.Optional(Type.Literal('CHECKED_IN')),
});

/** Joining with this phone number fails, to show how the app handles it. */
const unreachable = '+12175550100';

export function waitlistRoutes(server: Server, platform: Platform): void {
  const path = '/olo-engage/guest/waitlist';

  server.post(path, { schema: { body: Joining } }, async ({ body }) => {
    const { name, phone, email = null, party_size: size, merchant_id: merchantId } = body;
    // Signed-in users may omit the phone number. The app then sends "+1".
    if (!/^\+1(\d{10})?$/.test(phone) || phone === unreachable) {
      throw new PlatformError(422, 'Please check the phone number.', {
        validation_errors: { phone: ['is invalid'] },
      });
    }
    const requests = body.custom_fields?.special_request ?? null;
    return show(platform.waitlist.join({ merchantId, name, phone, email, size, requests }));
  });

  server.get(`${path}/:id`, { schema: { params: ById } }, async ({ params }) =>
    show(platform.waitlist.find(params.id)),
  );

  server.patch(`${path}/:id`, { schema: { params: ById, body: Change } }, async (request) => {
    const party = platform.waitlist.find(request.params.id);
    const { party_size, custom_fields, status } = request.body;
    if (party_size !== undefined) party.size = party_size;
    if (custom_fields) party.requests = custom_fields.special_request ?? null;
    if (status) platform.waitlist.checkIn(party);
    return { party: showParty(party) };
  });

  server.delete(`${path}/:id`, { schema: { params: ById } }, async ({ params }) => {
    const party = platform.waitlist.find(params.id);
    platform.waitlist.cancel(party);
    return { party: showParty(party) };
  });

  server.get(
    '/olo-engage/host/waitlist/sections/:merchantId',
    { schema: { params: Type.Object({ merchantId: Type.String() }) } },
    async ({ params }) => ({
      sections: platform.waitlist
        .restaurantOf(params.merchantId)
        .house.waitlistSections.map((section_name) => ({ section_name })),
    }),
  );

  function show(party: Party) {
    return {
      party: showParty(party),
      position: { waitlist_position: platform.waitlist.placeOf(party) },
    };
  }
}

function showParty({ id, status, size, name, phone, email, requests, quote, ...times }: Party) {
  const isCanceled = status === 'CANCELED' && times.endedAt !== undefined;
  return {
    id,
    status,
    party_size: size,
    name,
    phone,
    email,
    custom_fields: { special_request: requests },
    wait_min: quote?.min ?? null,
    wait_max: quote?.max ?? null,
    created_at: new Date(times.joinedAt).toISOString(),
    deleted_at: isCanceled ? new Date(times.endedAt ?? 0).toISOString() : null,
  };
}
