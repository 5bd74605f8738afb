import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../../api/testing/set-up-api';
import { clock } from '../../core/time/clock';
import type { ListedParty, WaitlistPartyResponse } from '../../core/waitlist/waitlist-party';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { openScreen } from '../../shared/testing/open-screen';
import { PartyNewsModalComponent } from './party-news-modal.component';
import { mergePartyUpdate, findNews, PartyNews } from './party-news';

vi.mock('canvas-confetti', () => ({ default: { create: () => async () => undefined } }));

const waiting = { id: 'pa-1', status: 'WAITING', party_size: 2, waitlist_position: 3 } as const;
const arrived: ListedParty = { ...waiting, status: 'CHECKED_IN' };
const minutesAgo = (minutes: number) =>
  new Date(Date.parse('2026-03-10T14:00:00Z') - minutes * 60_000).toISOString();

describe('a party', () => {
  beforeEach(() => clock.set(Date.parse('2026-03-10T14:00:00Z')));
  afterEach(() => clock.reset());

  it.each<{
    what: string;
    known?: ListedParty;
    answer: Partial<WaitlistPartyResponse>;
    learned?: Partial<ListedParty>;
  }>([
    { what: 'an equal response changes nothing', answer: {} },
    {
      what: 'a better place is merged',
      answer: { waitlist_position: 2 },
      learned: { waitlist_position: 2 },
    },
    { what: 'a worse place is ignored', answer: { waitlist_position: 5 } },
    {
      what: 'a worse place is ignored, but not the new status',
      answer: { waitlist_position: 5, status: 'NOTIFIED' },
      learned: { waitlist_position: 3, status: 'NOTIFIED' },
    },
    {
      what: 'an outdated response does not undo a check-in',
      known: arrived,
      answer: { status: 'WAITING', waitlist_position: 1 },
    },
    {
      what: 'waiting again after a call resets the message for the next call',
      known: { ...waiting, status: 'NOTIFIED', tableReadyModalShown: true },
      answer: {},
      learned: { status: 'WAITING', tableReadyModalShown: false },
    },
    {
      what: 'a removal is merged, whatever the status is',
      known: arrived,
      answer: { status: 'WAITING', deleted_at: minutesAgo(1) },
      learned: { deleted_at: minutesAgo(1) },
    },
  ])('$what', ({ known = waiting, answer, learned }) => {
    const party = mergePartyUpdate(known, { ...waiting, ...answer });
    if (learned) expect(party).toMatchObject(learned);
    else expect(party).toBeUndefined();
  });

  it.each<{
    what: string;
    before?: ListedParty;
    party: Partial<ListedParty>;
    news?: PartyNews;
  }>([
    { what: 'checked in just now', before: waiting, party: arrived, news: 'checked-in' },
    {
      what: 'checked in and shown before a restart',
      party: { ...arrived, checkedInModalShown: true },
    },
    { what: 'moved up', before: waiting, party: { waitlist_position: 1 } },
    {
      what: 'table ready',
      before: arrived,
      party: { status: 'NOTIFIED' },
      news: 'table-ready',
    },
    { what: 'seated while the app was closed', party: { status: 'SEATED' }, news: 'seated' },
    {
      what: 'removed 119 minutes ago',
      party: { deleted_at: minutesAgo(119) },
      news: 'removed',
    },
    { what: 'removed 120 minutes ago', party: { deleted_at: minutesAgo(120) }, news: 'forgotten' },
    {
      what: 'removed and shown',
      before: { ...waiting, deleted_at: minutesAgo(3) },
      party: { deleted_at: minutesAgo(3), waitlist_position: 0 },
    },
    { what: 'not on a waitlist', before: arrived, party: { id: undefined, status: undefined } },
    {
      what: 'another party that is checked in',
      before: { ...arrived, id: 'pa-0' },
      party: arrived,
      news: 'checked-in',
    },
  ])('$what: $news', ({ before, party, news }) => {
    expect(findNews({ ...waiting, ...party }, before)).toBe(news);
  });
});

it('the modal closes if a party whose table was ready has to wait again', async () => {
  setUpFakeApi();
  const hold = (party: ListedParty) =>
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(party);
  const close = vi.fn();
  hold({ ...waiting, status: 'NOTIFIED' });
  const modal = await openScreen(PartyNewsModalComponent, { close });
  expect(modal.text()).toContain('Seated!');
  expect(close).not.toHaveBeenCalled();

  hold(waiting);
  await modal.fixture.whenStable();
  expect(close).toHaveBeenCalledOnce();
  expect(modal.text()).not.toContain('checked in');
});
