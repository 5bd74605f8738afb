import type { ContentTable } from './content-table.ts';

/** Switches, word lists and the message shown to guests at the start. */
export const generalContent: ContentTable = {
  'MornvaleOptions: View All': [
    {
      name: 'Allow Group Ordering',
      value: 'true',
      isActive: true,
    },
    {
      name: 'Allow Filtering by Lifestyle',
      value: 'True',
      isActive: true,
    },
    {
      name: 'DashboardDefaultMenuLocation',
      value: '7001',
      isActive: true,
    },
    {
      name: 'AddedBadWordsList',
      value: 'plonkwit, dringle',
      isActive: true,
    },
    {
      name: 'ExcludedBadWordsList',
      value: 'hash',
      isActive: true,
    },
  ],
  nullContentModal: [
    {
      ref: 'universal-modal',
      isActive: true,
      startsAt: '-30 d',
      endsAt: '+60 d',
      startTime: '7:00 AM',
      endTime: '11:00 AM',
      daysOfWeek: 'Saturday, Sunday',
      title1: 'Weekend mornings are busy',
      body: 'Order ahead or join the wait list, and your table or your bag is ready when you are.',
      cta1Label: 'Got it',
      cta1Alt: 'Close this message',
    },
  ],
};
