import { hasTabBar, Tab, tabOf } from './tab';

describe('the tab bar', () => {
  it.each<{ url: string; bar?: boolean; tab: Tab; tapped?: Tab }>([
    { url: '/', tab: 'home' },
    { url: '/home/recents', tab: 'home' },
    { url: '/order', tab: 'order' },
    { url: '/order/app-home', tab: 'order' },
    { url: '/location/abc/menu/breakfast', tab: 'menu' },
    { url: '/location/abc/menu/breakfast/pancakes', tab: '', bar: false },
    { url: '/location', tapped: 'order', tab: 'order' },
    { url: '/waitlist', tapped: 'order', tab: 'waitlist' },
    { url: '/waitlist/game', tab: '', bar: false },
    { url: '/account/settings', tab: '' },
    { url: '/order/my-bag', tab: '', bar: false },
    { url: '/order/checkout', tab: '', bar: false },
    { url: '/home/onboarding', tab: '', bar: false },
  ])('selects "$tab" on $url', ({ url, bar = true, tab, tapped }) => {
    expect(hasTabBar(url)).toBe(bar);
    expect(tabOf(url, tapped)).toBe(tab);
  });
});
