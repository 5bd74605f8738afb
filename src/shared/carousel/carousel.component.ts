import {
  afterNextRender,
  ChangeDetectionStrategy,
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
 * A row of slides: `<app-carousel><div class="carousel__slide">…`. The styles lay it out, so that it
 * stands, and scrolls, before the code that moves it has arrived.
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarouselComponent implements CarouselElement {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly window = inject(DOCUMENT).defaultView!;

  readonly options = input<CarouselOptions>({});
  /** The index of the slide that the carousel has begun to move to. */
  readonly slideChange = output<number>();

  /** Absent until the first slides stand and the code has been loaded. */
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

  /** Where the carousel can stand still: with several slides in view, not at each of them. */
  protected readonly stops = signal<number[]>([]);
  protected readonly stop = signal(0);
  /** Both while all slides are in view. */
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
    // Where it comes to rest next to a slide, the browser takes it there.
    else frame.scrollBy({ left: step * (slide?.clientWidth ?? 0), behavior: 'smooth' });
  }

  /** The browser would scroll to what the keyboard has reached, and the carousel would not know. */
  protected follow(target: EventTarget | null): void {
    const element = target as Element;
    if (!this.swiper || !element.matches(':focus-visible')) return;
    this.swiper.slideTo(this.swiper.slides.findIndex((slide) => slide.contains(element)));
    this.frame().nativeElement.scrollLeft = 0;
  }

  /** Where the browser scrolls, the arrows follow it. */
  private watchScrolling(): void {
    const { nativeElement: frame } = this.frame();
    const measure = () => {
      this.isAtStart.set(frame.scrollLeft < 1);
      this.isAtEnd.set(frame.scrollLeft > frame.scrollWidth - frame.clientWidth - 1);
    };
    // It tells of the first layout, too; asking for that would hold up the page.
    const resizing = new ResizeObserver(measure);
    resizing.observe(frame);
    frame.addEventListener('scroll', measure, { passive: true });
    this.destroyRef.onDestroy(() => resizing.disconnect());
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
    swiper.on('slideChange', () => {
      this.measure();
      this.slideChange.emit(swiper.activeIndex);
    });
    this.destroyRef.onDestroy(() => swiper.destroy());
    this.takeOver(frame, swiper);
    this.playBy(swiper);
  }

  /** Who has scrolled it meanwhile stays at that slide. */
  private takeOver(frame: HTMLElement, swiper: Swiper): void {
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
    // What only the page can bring into view, the keyboard must not reach before.
    if (this.options().touchMove === false) {
      slides.forEach((slide, index) => (slide.inert = index !== activeIndex));
    }
  }

  private playBy(swiper: Swiper): void {
    const { autoplay, autoplaySpeed = 3000 } = this.options();
    if (!autoplay || prefersReducedMotion()) return;

    const timer = setInterval(() => {
      if (this.element.matches(':hover, :focus-within') || !this.element.checkVisibility()) return;
      if (swiper.isEnd) swiper.slideTo(0);
      else swiper.slideNext();
    }, autoplaySpeed);
    // Who has moved the carousel wants to look at what is there.
    swiper.once('touchMove', () => clearInterval(timer));
    this.destroyRef.onDestroy(() => clearInterval(timer));
  }
}
