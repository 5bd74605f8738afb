/*
 * Runs the real carousel code inside a small page and controls it through the adapter, as a page
 * would. The page records each emitted slide index in `seen`, which shows when the carousel moved.
 * Since the carousel's code is loaded by a dynamic import, the test covers the time before and
 * after it arrives.
 */
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CarouselAdapter } from './carousel-adapter';
import { CarouselComponent } from './carousel.component';

@Component({
  template: `
    <app-carousel [options]="{ dots: true, touchMove: false }" (slideChange)="seen.push($event)">
      @for (slide of slides(); track slide) {
        <div class="carousel__slide">{{ slide }}</div>
      }
    </app-carousel>
  `,
  imports: [CarouselComponent],
})
class PageComponent {
  readonly carousel = viewChild.required(CarouselComponent);
  readonly slides = signal([1, 2, 3]);
  readonly seen: number[] = [];
}

describe('the carousel', () => {
  it('moves to the slide that the page selects, and disables the others', async () => {
    // The test's document has no layout, so everything is 300 pixels wide.
    for (const width of ['clientWidth', 'offsetWidth'] as const)
      vi.spyOn(HTMLElement.prototype, width, 'get').mockReturnValue(300);
    const style = new Map([
      ['width', '300px'],
      ['box-sizing', 'border-box'],
    ]);
    // Slides are as wide as their own styles say, so Swiper reads computed styles. Properties
    // other than these two read as empty.
    vi.spyOn(window, 'getComputedStyle').mockReturnValue({
      getPropertyValue: (name: string) => style.get(name) ?? '',
    } as CSSStyleDeclaration);
    const fixture = TestBed.createComponent(PageComponent);
    fixture.detectChanges();
    const { carousel, seen } = fixture.componentInstance;
    const adapter = new CarouselAdapter(carousel());
    // `swiper` is still missing here, so the adapter drops this call and doesn't repeat it later.
    await adapter.slideTo(1);
    expect(seen).toEqual([]);

    // The guest scrolls before the carousel's code has loaded.
    const page: HTMLElement = fixture.nativeElement;
    const frame = page.querySelector('.carousel__frame')!;
    // One slide is 300 pixels wide, so 300 / 300 gives slide 1. Once loaded, the carousel moves
    // there, which emits 1, and sets the native scroll position back to 0 so that the two offsets
    // don't add up.
    frame.scrollLeft = 300;
    await vi.waitFor(() => expect(seen).toEqual([1]));
    expect(frame.scrollLeft).toBe(0);

    await adapter.slideTo(0);
    await adapter.slideNext();
    await adapter.slideNext();
    expect(seen).toEqual([1, 0, 1, 2]);

    // The dots and labels come from signals, so the template has to be rendered again before they
    // are read.
    await fixture.whenStable();
    expect(page.querySelector('.active')?.getAttribute('aria-label')).toBe('3 / 3');
    const slides = [...page.querySelectorAll<HTMLElement>('.carousel__slide')];
    // With `touchMove: false`, every slide but the active one is inert, so that the keyboard can't
    // reach it.
    expect(slides.filter(({ inert }) => !inert).map(({ innerHTML }) => innerHTML)).toEqual(['3']);

    await adapter.slideTo(0);
    fixture.componentInstance.slides.set([1, 2]);
    // Swiper notices the removed slide through an observer, which reports later. Only then are the
    // stops counted again, from three to two.
    await vi.waitFor(() => expect(page.querySelectorAll('.pagination__dot')).toHaveLength(2));
  });
});
