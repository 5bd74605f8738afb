import { areaWindows } from '../area-doors';

/** What every unit test has: shared services open windows of areas in tests, too. */
export default [areaWindows];
