/** How a carousel looks and moves. */
export interface CarouselOptions extends CarouselSettings {
  /** A dot for each place to stop at. */
  dots?: boolean;
  autoplay?: boolean;
  /** Milliseconds */
  autoplaySpeed?: number;
  /** Milliseconds */
  speed?: number;
  /** False: only the page turns the slides, and those before and after are out of reach. */
  touchMove?: boolean;
  /** Touch screens scroll it by themselves, without the code that moves it. */
  nativeTouch?: boolean;
  /** The slide that is shown stands in the middle. */
  centered?: boolean;
  /** The carousel is as high as the slide that it shows. */
  adaptiveHeight?: boolean;
  initialSlide?: number;
  /** Settings of windows that are at least so wide. */
  responsive?: { breakpoint: number; settings: CarouselSettings }[];
}

export interface CarouselSettings {
  /** Buttons that lead to the slides before and after. */
  arrows?: boolean;
  /** "auto": as many as their own width allows. */
  slidesToShow?: number | 'auto';
  /** Pixels between slides. */
  gap?: number;
}
