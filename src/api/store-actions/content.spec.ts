import { clock } from '../../core/time/clock';
import { dayjs } from '../../core/time/dayjs';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('the welcome message', () => {
  const flows = setUpLocalPlatform();
  const weekend = { startTime: '7:00 AM', endTime: '11:00 AM', daysOfWeek: 'Saturday, Sunday' };
  const latenight = { startTime: '10:00 PM', endTime: '2:00 AM', daysOfWeek: 'Friday' };
  const spring = { startsAt: '2026-03-01', endsAt: '2026-04-01' };

  it.each([
    { schedule: {}, at: '2026-03-10 09:00', opens: true },
    { schedule: { isActive: false }, at: '2026-03-10 09:00', opens: false },
    { schedule: weekend, at: '2026-03-14 07:00', opens: true },
    { schedule: weekend, at: '2026-03-14 11:01', opens: false },
    { schedule: weekend, at: '2026-03-10 09:00', opens: false },
    { schedule: latenight, at: '2026-03-13 23:00', opens: true },
    { schedule: latenight, at: '2026-03-14 01:00', opens: true },
    { schedule: latenight, at: '2026-03-14 23:00', opens: false },
    { schedule: latenight, at: '2026-03-13 12:00', opens: false },
    { schedule: spring, at: '2026-03-10 09:00', opens: true },
    { schedule: spring, at: '2026-04-02 09:00', opens: false },
  ])('opens $opens at $at with $schedule', async ({ schedule, at, opens }) => {
    flows.setTime(dayjs(at).valueOf());
    const message = { isActive: true, title1: 'Hello', ...schedule };
    flows.answer('GET /content/type/*', { content: [message] });

    await flows.actions.getWelcomeModal();

    expect(flows.state.openAlert ?? false).toBe(opens);
  });

  it('opens again after it was closed only if its text has changed', async () => {
    const tell = async (body: string) => {
      flows.answer('GET /content/type/*', { content: [{ isActive: true, body }] });
      // By then, the cached message has expired.
      flows.setTime(clock.now() + 11 * 60_000);
      await flows.actions.getWelcomeModal();
      return flows.state.openAlert;
    };

    expect(await tell('Hello')).toBe(true);
    expect(flows.state.alertContent).toMatchObject({ description: ['Hello'], button: 'Ok' });
    flows.state.alertContent?.callback?.(true);
    flows.actions.closeAlertModal();

    expect(await tell('Hello')).toBe(false);
    expect(await tell('Hello again')).toBe(true);
  });
});
