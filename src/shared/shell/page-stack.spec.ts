import { Component } from '@angular/core';
import { openScreen } from '../testing/open-screen';
import { whileOnTop } from './page-stack';

const events: string[] = [];

@Component({ template: '' })
class PageComponent {
  readonly isOnTop = whileOnTop(() => {
    events.push('enter');
    return () => events.push('leave');
  });
}

it('opening a page over another one leaves the first and enters the second', async () => {
  const below = await openScreen(PageComponent);
  const above = await openScreen(PageComponent);
  expect(events).toEqual(['enter', 'leave', 'enter']);
  expect(below.fixture.componentInstance.isOnTop()).toBe(false);
  expect(above.fixture.componentInstance.isOnTop()).toBe(true);

  await below.comeBack();
  expect(events).toEqual(['enter', 'leave', 'enter', 'leave', 'enter']);
  expect(below.fixture.componentInstance.isOnTop()).toBe(true);
});
