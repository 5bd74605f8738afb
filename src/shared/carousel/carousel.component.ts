import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map } from 'rxjs';
import type { Swiper } from 'swiper/types';
import { prefersReducedMotion } from '../animation/reduced-motion';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { TranslatePipe } from '../texts/translate.pipe';
import type { CarouselElement } from './carousel-adapter';
import type { CarouselOptions, CarouselSettings } from './carousel-options';

/**
 * A row of slides: `<app-carousel><div class="carousel__slide">…`. It's laid out in CSS and scrolls
 * natively, so it works before its code has loaded.
 */
@Component({
  selector: 'app-carousel',
  templateUrl: './carousel.component.html',
  styleUrl: './carousel.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
  host: {
    class: 'carousel',
    '[class.carousel--auto]': "settings().slidesToShow === 'auto'",
    '[class.carousel--to-edge]': 'options().nativeTouch',
    '[style.--slides]': 'settings().slidesToShow',
    '[style.--gap.px]': 'settings().gap',
  },
  encapsulation: ViewEncapsulation.None,
})
export class CarouselComponent implements CarouselElement {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly window = inject(DOCUMENT).defaultView!;

  readonly options = input<CarouselOptions>({});
  /** Emits the index of the next slide when the carousel starts to move. */
  readonly slideChange = output<number>();

  /** Missing until the carousel's code has loaded. */
  swiper?: Swiper;

  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');
  private readonly width = toSignal(
    fromEvent(this.window, 'resize').pipe(map(() => this.window.innerWidth)),
    { initialValue: this.window.innerWidth },
  );

  protected readonly settings = computed<CarouselSettings>(() => {
    const { arrows, slidesToShow = 1, gap = 0, responsive = [] } = this.options();
    return responsive
      .filter(({ breakpoint }) => this.width() >= breakpoint)
      .reduce((all, { settings }) => ({ ...all, ...settings }), { arrows, slidesToShow, gap });
  });

  /**
   * The positions at which the carousel can stop. There are fewer than slides if several are
   * visible.
   */
  protected readonly stops = signal<number[]>([]);
  protected readonly stop = signal(0);
  /** Both are true while all slides are visible. */
  protected readonly isAtStart = signal(true);
  protected readonly isAtEnd = signal(true);

  constructor() {
    afterNextRender(() => {
      const { nativeTouch } = this.options();
      if (!nativeTouch || this.window.matchMedia('(hover: hover)').matches) void this.start();
      else this.watchScrolling();
    });
  }

  protected turn(step: 1 | -1): void {
    const { nativeElement: frame } = this.frame();
    const slide = frame.querySelector('.carousel__slide');
    if (this.swiper) this.swiper[step > 0 ? 'slideNext' : 'slidePrev']();
    // If this ends between two slides, scroll snapping corrects it.
    else frame.scrollBy({ left: step * (slide?.clientWidth ?? 0), behavior: 'smooth' });
  }

  /**
   * Moves to the slide that has the keyboard focus. Otherwise the browser would scroll there
   * without the carousel's knowing.
   */
  protected showFocusedSlide(target: EventTarget | null): void {
    const element = target as Element;
    if (!this.swiper || !element.matches(':focus-visible')) return;
    this.swiper.slideTo(this.swiper.slides.findIndex((slide) => slide.contains(element)));
    this.frame().nativeElement.scrollLeft = 0;
  }

  /** Updates the arrows while the browser scrolls natively. */
  private watchScrolling(): void {
    const { nativeElement: frame } = this.frame();
    const measure = () => {
      this.isAtStart.set(frame.scrollLeft < 1);
      this.isAtEnd.set(frame.scrollLeft > frame.scrollWidth - frame.clientWidth - 1);
    };
    // The observer also reports the first layout. Measuring it here would delay the page.
    const resizing = new ResizeObserver(measure);
    resizing.observe(frame);
    const slideChanges = new MutationObserver(measure);
    slideChanges.observe(frame.firstElementChild!, { childList: true });
    frame.addEventListener('scroll', measure, { passive: true });
    this.destroyRef.onDestroy(() => {
      resizing.disconnect();
      slideChanges.disconnect();
    });
  }

  private async start(): Promise<void> {
    const { Swiper } = await import('swiper');
    if (this.destroyRef.destroyed) return;

    const { speed, touchMove = true, adaptiveHeight, centered, initialSlide } = this.options();
    const { nativeElement: frame } = this.frame();
    const swiper = new Swiper(frame, {
      slidesPerView: 'auto',
      slideClass: 'carousel__slide',
      wrapperClass: 'carousel__row',
      speed: speed ?? 300,
      allowTouchMove: touchMove,
      autoHeight: adaptiveHeight,
      centeredSlides: centered,
      initialSlide,
      observer: true,
    });
    this.swiper = swiper;
    this.measure();
    swiper.on('update', () => this.measure());
    swiper.on('resize', () => this.measure());
    // Slides were added or removed.
    swiper.on('observerUpdate', () => this.measure());
    swiper.on('slideChange', () => {
      this.measure();
      this.slideChange.emit(swiper.activeIndex);
    });
    this.destroyRef.onDestroy(() => swiper.destroy());
    this.keepScrollPosition(frame, swiper);
    this.startAutoplay(swiper);
  }

  /** Keeps the slide to which the guest scrolled before the carousel's code had loaded. */
  private keepScrollPosition(frame: HTMLElement, swiper: Swiper): void {
    const scrolled = Math.round(frame.scrollLeft / (swiper.slides[0]?.clientWidth || 1));
    frame.scrollLeft = 0;
    if (scrolled) swiper.slideTo(scrolled, 0);
  }

  private measure(): void {
    const { activeIndex, snapIndex, snapGrid, slides } = this.swiper!;
    this.isAtStart.set(snapIndex === 0);
    this.isAtEnd.set(snapIndex === snapGrid.length - 1);
    this.stops.set(snapGrid.map((_, stop) => stop));
    this.stop.set(snapIndex);
    // If only the page changes the slide, the other slides must not get the keyboard focus.
    if (this.options().touchMove === false) {
      slides.forEach((slide, index) => (slide.inert = index !== activeIndex));
    }
  }

  private startAutoplay(swiper: Swiper): void {
    const { autoplay, autoplaySpeed = 3000 } = this.options();
    if (!autoplay || prefersReducedMotion()) return;

    const timer = setInterval(() => {
      if (this.element.matches(':hover, :focus-within') || !this.element.checkVisibility()) return;
      if (swiper.isEnd) swiper.slideTo(0);
      else swiper.slideNext();
    }, autoplaySpeed);
    // Stop autoplay once the guest has moved the carousel.
    swiper.once('touchMove', () => clearInterval(timer));
    this.destroyRef.onDestroy(() => clearInterval(timer));
  }
}
