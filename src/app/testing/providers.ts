import { areaServices } from '../area-services';

/** Providers of all unit tests, in which shared services also open modals of the areas. */
export default [areaServices];
