import { areaServices } from '../area-services';

/** What every unit test has: shared services open windows of areas in tests, too. */
export default [areaServices];
