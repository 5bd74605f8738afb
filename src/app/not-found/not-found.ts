/** Loads the not-found page, also for an address whose area does not exist yet. */
export const notFound = () =>
  import('./not-found.routes').then(({ customNotFoundRoutes }) => customNotFoundRoutes);
