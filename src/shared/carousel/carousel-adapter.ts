import type { Swiper } from 'swiper/types';

/**
 * A carousel on a page. `swiper` is missing while its code loads and after the carousel is
 * destroyed.
 */
export interface CarouselElement {
  swiper?: Swiper;
}

/** Controls a carousel. Does nothing before its code has loaded. */
export class CarouselAdapter {
  constructor(private readonly carousel: CarouselElement) {}

  async slideTo(index: number, speed?: number, runCallbacks?: boolean): Promise<void> {
    this.carousel.swiper?.slideTo(index, speed, runCallbacks);
  }

  async slideNext(speed?: number, runCallbacks?: boolean): Promise<void> {
    this.carousel.swiper?.slideNext(speed, runCallbacks);
  }

  async slidePrev(speed?: number, runCallbacks?: boolean): Promise<void> {
    this.carousel.swiper?.slidePrev(speed, runCallbacks);
  }

  async update(): Promise<void> {
    this.carousel.swiper?.update();
  }
}
