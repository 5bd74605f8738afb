import type { Swiper } from 'swiper/types';

/** A carousel of a page. It has no instance while its code is being loaded, or when it is gone. */
export interface CarouselElement {
  swiper?: Swiper;
}

/** Moves a carousel, whether it has started or not. */
export class CarouselAdapter {
  constructor(private readonly carousel: CarouselElement) {}

  async getActiveIndex(): Promise<number | undefined> {
    return this.carousel.swiper?.activeIndex;
  }

  async slideTo(index: number, speed?: number, runCallbacks?: boolean): Promise<void> {
    this.carousel.swiper?.slideTo(index, speed, runCallbacks);
  }

  async slideNext(speed?: number, runCallbacks?: boolean): Promise<void> {
    this.carousel.swiper?.slideNext(speed, runCallbacks);
  }

  async slidePrev(speed?: number, runCallbacks?: boolean): Promise<void> {
    this.carousel.swiper?.slidePrev(speed, runCallbacks);
  }

  async lockSwipeToNext(lock: boolean): Promise<void> {
    this.change({ allowSlideNext: !lock });
  }

  async update(): Promise<void> {
    this.carousel.swiper?.update();
  }

  private change(switches: Partial<Switches>): void {
    const { swiper } = this.carousel;
    if (!swiper) return;
    Object.assign(swiper, switches);
    // The carousel goes back to these whenever it measures itself.
    Object.assign(swiper.params, switches);
  }
}

type Switches = Pick<Swiper, 'allowSlidePrev' | 'allowSlideNext' | 'allowTouchMove'>;
