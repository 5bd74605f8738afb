import { areaWindows } from '../area-windows';

/** What every unit test has: shared services open windows of areas in tests, too. */
export default [areaWindows];
