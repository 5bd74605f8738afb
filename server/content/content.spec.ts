import { describe, expect, it } from 'vitest';
import { setUpPlatform } from '../testing/set-up-platform.ts';

describe('content', () => {
  it.each([
    { path: 'MornvaleOptions%3A%20View%20All/isActive/true', count: 5 },
    { path: 'MornvaleContentImages/list', count: 3 },
    { path: 'MornvaleContentImages/isActive/true', count: 2 },
    { path: 'MornvaleContentDashboardHeroCarouselCard/apiReferenceId/harvest', count: 4 },
    { path: 'MornvaleContentDashboardSeasonalCarouselCard/oloChainId/2001', count: 4 },
    { path: 'nullContentModal/ref/universal-modal', count: 1 },
    { path: 'otherContentModal/ref/universal-modal', count: 1 },
    { path: 'MornvaleContentModalPopup/list?showAll=true', count: 0 },
  ])('at $path has $count entries', async ({ path, count }) => {
    const { body } = await setUpPlatform().call('GET', `/api/content/type/${path}`);
    expect(body.content).toHaveLength(count);
  });

  it('has dates relative to today and links to its pictures', async () => {
    const { call } = setUpPlatform('2026-03-10T14:00:00Z');
    const { body } = await call('GET', '/api/content/type/MornvaleContentOnboardingScreens/list');
    expect(body.content[0]).toMatchObject({
      startsAt: '2026-02-08T00:00:00.000Z',
      endsAt: '2026-05-09T00:00:00.000Z',
      imageUrl: expect.stringMatching(/^http:\/\/[^/]+\/images\/1202\.webp$/),
    });
  });
});
