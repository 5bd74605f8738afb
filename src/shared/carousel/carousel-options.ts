/** The looks and behavior of a carousel. */
export interface CarouselOptions extends CarouselSettings {
  /** Shows a dot for each stop. */
  dots?: boolean;
  autoplay?: boolean;
  /** Milliseconds */
  autoplaySpeed?: number;
  /** Milliseconds */
  speed?: number;
  /** False: only the page itself changes the slide, and the other slides are inert. */
  touchMove?: boolean;
  /** On touch screens, the browser scrolls natively and the carousel's code isn't loaded. */
  nativeTouch?: boolean;
  /** Centers the active slide. */
  centered?: boolean;
  /** Adapts the height to the active slide. */
  adaptiveHeight?: boolean;
  initialSlide?: number;
  /** Settings for browser windows of at least this width, in pixels. */
  responsive?: { breakpoint: number; settings: CarouselSettings }[];
}

export interface CarouselSettings {
  /** Shows buttons for the previous and the next slide. */
  arrows?: boolean;
  /** "auto": as many as fit by their own width. */
  slidesToShow?: number | 'auto';
  /** Pixels between slides. */
  gap?: number;
}
