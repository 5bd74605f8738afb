/**
 * Imports the finder service on demand and resolves to its class, not an instance.
 */
export const loadFinder = () => import('./finder.service').then((file) => file.FinderService);
