import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpOverlays } from '../testing/fake-overlays';
import { CmsHtmlDirective } from './cms-html.directive';

@Component({
  template: `<p [cmsHtml]="html"></p>`,
  imports: [CmsHtmlDirective],
})
class TextComponent {
  readonly html = `<a href="/location#hours"><b>Hours</b></a> <a href="tel:5552345678">Call</a>
    <a href="https://mornvale.test/x">Site</a> <img src="x" onerror="alert(1)">`;
}

it('links to our own pages open in the app, all others in the browser', async () => {
  const { stepBack } = setUpOverlays();
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: 'location', children: [] }])],
  });
  const fixture = TestBed.createComponent(TextComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  /** Returns whether the browser follows the link. */
  const click = (target: Element) => {
    let isLeft = false;
    const look = (event: Event) => {
      isLeft = !event.defaultPrevented;
      event.preventDefault();
    };
    page.addEventListener('click', look, { once: true });
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
    return isLeft;
  };

  expect(page.innerHTML).not.toContain('onerror');
  expect(click(page.querySelector('b')!)).toBe(false);
  await fixture.whenStable();
  expect(TestBed.inject(Router).url).toBe('/location#hours');
  expect(stepBack).toHaveBeenCalledOnce();
  expect([...page.querySelectorAll('a')].slice(1).map(click)).toEqual([true, true]);
});
