import type { Swiper } from 'swiper/types';

/** A carousel of a page. It has no instance while its code is being loaded, or when it is gone. */
export interface CarouselElement {
  swiper?: Swiper;
}

/** Moves a carousel, whether it has started or not. */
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
