import { libraryEnvironment } from '../config/environment';

/** What an opener lays over the options of a modal: always, and in narrow windows besides. */
export interface ModalOptions<Options = object> {
  default?: Partial<Options>;
  mobile?: Partial<Options>;
}

export function withModalOptions<Options extends object>(
  own: Options,
  options: ModalOptions<Options> = {},
): Options {
  const narrow = window.innerWidth < (libraryEnvironment.modalMobileBreakpoint ?? 1024);
  return { ...own, ...options.default, ...(narrow && options.mobile) };
}
