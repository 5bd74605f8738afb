import { TestBed } from '@angular/core/testing';
import { CmsContent } from '../../core/content/cms-content';
import { CmsImage } from '../../core/content/cms-image';
import { SeasonalMenu } from '../../core/content/seasonal-menu';
import { setUpFakeApi } from '../testing/set-up-api';
import { FakeServer, SentRequest } from '../testing/fake-server';
import { CmsService } from './cms.service';

describe('the content clients', () => {
  let server: FakeServer;
  let client: CmsService;

  beforeEach(() => {
    server = setUpFakeApi();
    client = TestBed.inject(CmsService);
  });

  const content = { 'ui-cache-ttl': '600', 'ui-transformer': 'cmsData' };
  const home = 'GET /content/type/MornvaleContentDashboard';

  interface Expected extends Partial<Pick<SentRequest, 'query' | 'caching'>> {
    ask: () => Promise<unknown>;
    call: string;
    answer?: unknown;
  }

  it.each<Expected>([
    {
      ask: () => client.getCMSContent('privacy policy'),
      call: 'GET /content/type/nullContentPage/ref/privacy%20policy',
      caching: content,
    },
    {
      ask: () => client.getCMSContentCard('homepage-hero'),
      call: 'GET /content/type/nullContentCard/ref/homepage-hero',
      caching: content,
    },
    {
      ask: () => client.getHomepageBannerCMS(),
      call: 'GET /content/type/nullContentBanner/ref/Homepage-banner',
      caching: content,
    },
    {
      ask: () => client.getModalPopupCMS(),
      call: 'GET /content/type/nullContentModalPopup/list',
    },
    {
      ask: () => client.getContentImageCMS(),
      call: 'GET /content/type/nullContentImage/list',
      query: { showAll: 'true' },
    },
    { ask: () => client.getCountries(), call: 'GET /countries' },
    {
      ask: () => client.getCities('IL'),
      call: 'GET /extras/restaurant/summary/state/cities/IL',
      answer: [{ cities: ['Quillhaven'] }],
    },
    {
      ask: () => client.getCityInfo('/il/quillhaven'),
      call: 'GET /il/quillhaven',
      caching: { 'ui-cache-ttl': '600', 'ui-transformer': 'locationExtra' },
    },
    {
      ask: () => client.getCMSDefaultTips(),
      call: 'GET /tipping-options/default',
      caching: { 'ui-cache-ttl': '600' },
    },
    {
      ask: () => client.getCMSVendorTips(7001),
      call: 'GET /7001/tipping-options',
      caching: { 'ui-cache-ttl': '600' },
    },
    {
      ask: () => client.getCMSOptions(),
      call: 'GET /content/type/MornvaleOptions:%20View%20All/isActive/true',
    },
    {
      ask: () => client.getCMSDashboardHeroAndCountdownTimers(),
      call: `${home}HeroCarouselAndCountdownTimer/isActive/true`,
    },
    {
      ask: () => client.getCMSDashboardHeroCarouselCards('a/b'),
      call: `${home}HeroCarouselCard/apiReferenceId/a%2Fb`,
    },
    {
      ask: () => client.getCMSDashboardSeasonalMenu('harvest'),
      call: `${home}SeasonalCarouselAndDetailViewStyling/dashboardHeroApiReferenceId/harvest`,
    },
    {
      ask: () => client.getCMSDashboardSeasonalMenuCarouselCards('harvest'),
      call: `${home}SeasonalCarouselCard/seasonalHeroAPIReferenceId/harvest`,
    },
    {
      ask: () => client.getCMSDashboardSeasonalMenuCarouselCards(),
      call: `${home}SeasonalCarouselCard/list`,
    },
  ])('send $call', async ({ ask, call, answer, ...sent }) => {
    server.answer(call, answer ?? { content: [] });
    await ask();

    const [{ query, caching }] = server.requests as [SentRequest];
    expect(server.requests.map((request) => request.call)).toEqual([call]);
    expect({ query, caching }).toEqual({ query: {}, caching: {}, ...sent });
  });

  it('return the first entry as a record, or defaults if there is none', async () => {
    const call = 'GET /content/type/nullContentModal/ref/universal-modal';
    server.answer(call, { content: [] });

    const modal = await client.getCMSModal(CmsContent.MODAL);
    expect(modal).toBeInstanceOf(CmsContent);
    expect(modal.isActive).toBe(false);
  });

  it('sort cards by their position, with those without one at the end', async () => {
    const cards = [{ id: 'c' }, { id: 'b', cardPosition: 2 }, { id: 'a', cardPosition: 1 }];
    server.answer(`${home}HeroCarouselCard/list`, {
      content: [...cards, { id: 'b2', cardPosition: 2 }],
    });

    const sorted = await client.getCMSDashboardHeroCarouselCards();
    expect(sorted.map((card) => Reflect.get(card, 'id'))).toEqual(['a', 'b', 'b2', 'c']);
  });

  it('never cache entries, and fail if the list is missing', async () => {
    const call = 'GET /content/type/MornvaleContentOnboardingScreens/isActive/true';
    server.answer(call, { content: [] });
    await Promise.all([client.getCMSOnboardingScreens(), client.getCMSOnboardingScreens()]);
    expect(server.count(call)).toBe(2);

    server.answer(call, {});
    await expect(client.getCMSOnboardingScreens()).rejects.toThrow();
  });

  it('add the names of states and provinces', async () => {
    server.answer('GET /extras/restaurant/summary/state', {
      data: [{ name: 'IL' }, { name: 'QC' }, { name: 'XX' }],
    });
    const states = await client.getStates();
    expect(states.map(({ displayName }) => displayName)).toEqual(['Illinois', 'Quebec', undefined]);
  });

  it('keep the defaults for empty texts and invalid colors', () => {
    const menu = new SeasonalMenu({
      heroHeaderText: '',
      menuBannerText: 'Harvest',
      copyTextColor: 'as the leaves',
      copyBackgroundColor: '#a63',
    });
    expect(menu).toMatchObject({
      heroHeaderText: 'Adventure Awaits',
      menuBannerText: 'Harvest',
      copyTextColor: 'var(--color-cloud)',
      copyBackgroundColor: '#a63',
    });

    const { desktopImage, isActive } = new CmsImage({ desktopImage: undefined, isActive: false });
    expect([desktopImage, isActive]).toEqual(['/assets/images/default/get-started-bg.jpg', false]);
  });
});
