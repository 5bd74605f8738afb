import { hasTabBar, Tab, tabOf } from './tab';

describe('the tab bar', () => {
  it.each<{ address: string; bar?: boolean; tab: Tab; tapped?: Tab }>([
    { address: '/', tab: 'home' },
    { address: '/home/recents', tab: 'home' },
    { address: '/order', tab: 'order' },
    { address: '/order/app-home', tab: 'order' },
    { address: '/location/abc/menu/breakfast', tab: 'menu' },
    { address: '/location/abc/menu/breakfast/pancakes', tab: '', bar: false },
    { address: '/location', tapped: 'order', tab: 'order' },
    { address: '/waitlist', tapped: 'order', tab: 'waitlist' },
    { address: '/waitlist/game', tab: '', bar: false },
    { address: '/account/settings', tab: '' },
    { address: '/order/my-bag', tab: '', bar: false },
    { address: '/order/checkout', tab: '', bar: false },
    { address: '/home/onboarding', tab: '', bar: false },
  ])('shows "$tab" on $address', ({ address, bar = true, tab, tapped }) => {
    expect(hasTabBar(address)).toBe(bar);
    expect(tabOf(address, tapped)).toBe(tab);
  });
});
